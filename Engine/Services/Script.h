#pragma once
#include "Engine/Resources/Resources.h"
#include <functional>
#include <string>
#include <vector>

namespace Engine {

// How the outside world behaves in this run: how long each service takes, what it says, and whether it answers at all.
// Read from Settings/ServiceScript; tests change it in place. Times are in unscaled seconds.
struct ServiceScript : Asset {
    struct Answer {
        float Delay = 0;
        bool IsNever = false;
        std::string Error; // empty: all went well. Who has no word for a refusal says nothing, and is not there
        FIELDS(Answer, void, Delay, IsNever, Error)
    };
    struct Pair {
        std::string Key, Value;
        FIELDS(Pair, void, Key, Value)
    };

    bool HasPlayer = false; // a run without a window shows the panels too, and waits for a thumb

    // Advertisements
    Answer AdStart{0.5f}, AdLoad{1}, AdShow;
    int FailingLoads = 0;     // so many loads fail first
    bool IsAdSkipped = false; // a headless player leaves the video without its reward
    float RewardDelay = 0;    // after the advertisement was closed
    float AdSeconds = 5;

    // Consent
    Answer ConsentUpdate{0.2f}, ConsentForm;
    bool IsConsentRequired = false, IsConsentGiven = true; // what a headless player taps

    // Store
    Answer StoreSetUp{1}, StoreBuy, StoreFinish; // one that never finishes hands the same purchase over again
    int BuyResult = 1;                           // of a headless player: 0 cancels, 1 buys, 2 restores, 3 has it already
    std::string Currency = "USD";
    std::vector<std::string> ProductsWithoutPrice;
    std::vector<Pair> ProductTitles; // what its sheet calls them; one that is not listed has its own name

    // Attribution, analytics, remote values, crash reports, country
    Answer Attribution{2}, ProductAnalytics{0.5f}, RemoteValues{0.2f}, Dependencies{0.1f}, Country, SocialNetwork;
    std::string AttributionNetwork = "Organic", Campaign;
    std::vector<Pair> Values; // of the remote configuration
    int CountryStatus = 200;
    std::string CountryBody; // two letters; none: nobody knows

    void AnswerAtOnce(); // without a delay

    FIELDS(ServiceScript, void, HasPlayer, AdStart, AdLoad, AdShow, FailingLoads, IsAdSkipped, RewardDelay, AdSeconds, ConsentUpdate,
           ConsentForm, IsConsentRequired, IsConsentGiven, StoreSetUp, StoreBuy, StoreFinish, BuyResult, Currency, ProductsWithoutPrice,
           ProductTitles, Attribution, ProductAnalytics, RemoteValues, Dependencies, Country, SocialNetwork, AttributionNetwork, Campaign, Values,
           CountryStatus, CountryBody)
};
ServiceScript& Script();

// Answers come on the main thread, on a later frame, and in the order of their times.
void AnswerLater(float seconds, std::function<void()> answer);
void AnswerLater(const ServiceScript::Answer& how, std::function<void()> answer); // not at all, when it says so

} // namespace Engine
