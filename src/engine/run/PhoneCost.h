// What the screen costs a phone while a script plays: how often its pixels are painted, what is sent to draw it, what
// it keeps in the graphics memory, how long the main thread works for a frame, and how soon a tap is answered.
#pragma once

#include <cstddef>
#include <string>

class PhoneCost {
  public:
    explicit PhoneCost(std::string shownScreen);
    ~PhoneCost();
    PhoneCost(const PhoneCost&) = delete;
    PhoneCost& operator=(const PhoneCost&) = delete;

    // The picture that has just been drawn. Counting its paint takes long: now and then is enough.
    void AddPicture();

    // A row of the table; "!" marks what is over its limit.
    std::string Row() const;
    static std::string Heading();
    static std::string AnswerRow(const std::string& way, double seconds);

  private:
    std::string screen;
    int pictures = 0;
    float paint = 0;
    float mostPaint = 0;
    std::size_t mostCalls = 0;
    std::size_t mostQuads = 0;
    std::size_t mostBytes = 0;
};
