// In which order the game makes use of remote values once they have arrived. A new reader gets a line.
#pragma once

enum class SettingsTurn {
    Levels,
    Prices,  // also chests, and what a level needs
    FeatureScreens,
    PiggyBank,
    MilestoneBundles,
    LiveOpsBundles,
    EndGamePurchase,
    SaleOffer,
    WeeklyChallenge,
    DailyChallenge,
    FreeHearts,
    ExtraMovesAdOffer,
    UserWallet,
    StoreBundles,
    HolidayGift,
    CoinPackOffers,
    TreasureHunt,
    LetterRush,
    StarterPack,
    WordFest,
    WinStreak,
    CrewEvent,
    InLevelAd,
    LuckySpin,
    News,
    // Everybody knows what is on: what an earlier run left is settled, then the day is greeted.
    InterruptedWin,
    StartupDialogs,
    Host  // of all that comes up by itself
};
