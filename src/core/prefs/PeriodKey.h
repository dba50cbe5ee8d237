// A number that begins anew with each period of an event. Its spelling is on players' devices: never change it.
//
//     constexpr PeriodKey tilesWon("CrewEventTiles_{P}");
//     tilesWon.Write(period, tilesWon.Read(period) + count);
#pragma once

#include <string>
#include <string_view>

class PeriodKey {
  public:
    // {P} is where the period's text stands.
    consteval explicit PeriodKey(std::string_view spelling, int valueAtFirst = 0)
        : before(spelling.substr(0, PlaceOfPeriod(spelling))),
          after(spelling.substr(PlaceOfPeriod(spelling) + 3)),
          atFirst(valueAtFirst) {}

    int Read(std::string_view period) const;
    void Write(std::string_view period, int value) const;  // stored at once, or with the transaction around it
    std::string In(std::string_view period) const;         // the key itself, for texts

  private:
    static consteval std::size_t PlaceOfPeriod(std::string_view spelling) {
        const std::size_t place = spelling.find("{P}");
        if (place == std::string_view::npos) throw "without {P} all periods would share one number";
        return place;
    }

    std::string_view before;
    std::string_view after;
    int atFirst;
};
