#include "zblibrary/ads/ZBInterstitial.h"

#include <algorithm>
#include <deque>
#include <limits>
#include <map>
#include <random>
#include <set>
#include <utility>
#include <vector>

#include "platform/Application.h"
#include "platform/Clock.h"
#include "platform/Errors.h"
#include "platform/Timer.h"
#include "zblibrary/core/Service.h"
#include "zblibrary/core/ZBMath.h"
#include "zblibrary/core/ZBNotification.h"
#include "zblibrary/stores/ZBTableToFile.h"

namespace ZBInterstitial {

namespace {

constexpr double kPatience = 5000;       // ms until the next network is asked too
constexpr double kTimeLimit = 15'000;    // ms that a network has
constexpr double kLongestAd = 15'000;    // ms; one that never says that it was closed is forgotten then
constexpr double kLongBreak = 30;        // s of suspension that end an ad
constexpr double kFreshness = 8 * 3600;  // s of suspension that a prepared ad survives
constexpr auto kDefaultScreen = "defaultScreen";
constexpr auto kCounterFile = "ZBInterstitialInfo.json";

struct Candidate {
    std::string network;
    AdsDocument::Share share;
};

struct Screen {
    double prob = 0;
    double cutOff = 0;                  // s
    std::vector<Candidate> candidates;  // by backfill priority
    std::vector<std::string> order{};   // in which the networks are asked and their ads chosen
    bool isInUse = true;                // always has an ad ready, if possible
    bool showWhenReady = false;
};

struct Prepared {
    std::shared_ptr<Interstitial> ad;
    std::string network;
};

// For one screen; over with the first ad, though slower networks may still bring more.
struct Preparation {
    std::string screen;
    std::deque<std::string> networks;  // that were not asked yet
    bool isOver = false;
};

// A network at work, until it answers or its time is up.
struct Attempt {
    std::shared_ptr<Preparation> preparation;
    std::string network;
    bool hasMovedOn = false;
    bool hasSuccessor = false;
    Timer begin{}, patience{}, limit{};
};

struct State {
    Networks networks;
    double showAfterCalls = 0;
    int showCount = 0;  // requests since the installation
    std::map<std::string, Screen, std::less<>> screens{};

    std::vector<Prepared> prepared{};
    std::deque<std::string> queue{};  // screens that need an ad
    bool isPreparing = false;         // for the first of them
    std::vector<std::shared_ptr<Attempt>> attempts{};
    Timer conclusion{};

    std::set<std::string, std::less<>> waiting{};  // screens that have asked and were not left since
    double lastRequest = -std::numeric_limits<double>::infinity();  // s
    bool isOnScreen = false;
    Timer forgetting{};
    double suspendedAt = 0;  // s
    Subscription suspend{}, resume{};
    Random random{std::random_device{}()};
};

Service<State> state{"ZBInterstitial"};

std::vector<Candidate> candidatesFor(const AdsDocument& document, const AdsDocument::Screen& rule) {
    std::vector<AdsDocument::Place> places = rule.networks.value_or(std::vector<AdsDocument::Place>{});
    if (!rule.networks)
        for (const auto& network : document.networks) places.push_back({.network = network.name});

    std::vector<Candidate> candidates;
    for (const AdsDocument::Place& place : places) {
        const auto network =
            std::find_if(document.networks.begin(), document.networks.end(), [&](const auto& each) {
                return each.name == place.network && each.interstitial && state->networks.contains(each.name);
            });
        const bool isKnown = std::any_of(candidates.begin(), candidates.end(),
                                         [&](const auto& each) { return each.network == place.network; });
        if (network == document.networks.end() || isKnown) continue;
        candidates.push_back({place.network,
                              {place.weight.value_or(network->interstitial->weight),
                               place.backfillPriority.value_or(network->interstitial->backfillPriority)}});
    }
    std::stable_sort(candidates.begin(), candidates.end(), [](const Candidate& a, const Candidate& b) {
        return a.share.backfillPriority < b.share.backfillPriority;
    });
    return candidates;
}

// One is drawn for the first place; the others follow by priority.
std::vector<std::string> drawOrder(const std::vector<Candidate>& candidates) {
    std::vector<Weighted> weights;
    for (size_t i = 0; i < candidates.size(); ++i)
        weights.push_back({static_cast<double>(i), candidates[i].share.weight});
    const auto first = drawNumberFromDistribution(weights, state->random);
    std::vector<std::string> order;
    if (first) order.push_back(candidates[static_cast<size_t>(*first)].network);
    for (const auto& [network, share] : candidates)
        if (share.backfillPriority > 0 && (order.empty() || network != order.front()))
            order.push_back(network);
    return order;
}

const Prepared* readyFor(std::string_view screen) {
    for (const std::string& network : state->screens.find(screen)->second.order)
        for (const Prepared& each : state->prepared)
            if (each.network == network && (each.ad->screen.empty() || each.ad->screen == screen))
                return &each;
    return nullptr;
}

void prepareNext();

void prepare(const std::string& screen) {
    auto& queue = state->queue;
    if (std::find(queue.begin(), queue.end(), screen) == queue.end()) queue.push_back(screen);
    prepareNext();
}

void fillEmptyScreens() {
    for (const auto& [name, screen] : state->screens)
        if (screen.isInUse && !readyFor(name)) prepare(name);
}

void onClosed() {
    if (!state) return;
    state->isOnScreen = false;
    state->forgetting.cancel();
    prepareNext();
}

void display(const Prepared& chosen, const std::string& screen) {
    const Prepared shown = chosen;
    std::erase_if(state->prepared, [&](const Prepared& each) { return each.ad == shown.ad; });
    ZBNotification::notify(kZBWillBlockUI);
    state->isOnScreen = true;
    state->forgetting = Timer({.duration = kLongestAd, .onTick = onClosed});
    Errors::protect([&] { shown.ad->display(onClosed); });
    prepare(screen);
    fillEmptyScreens();
}

bool showReady(const std::string& screen) {
    if (!state->waiting.contains(screen) || state->isOnScreen) return false;
    if (std::uniform_real_distribution(0.0, 1.0)(state->random) >= state->screens[screen].prob) return false;
    const Prepared* ready = readyFor(screen);
    if (ready) display(*ready, screen);
    return ready;
}

void conclude(Preparation& preparation, bool isReady) {
    if (std::exchange(preparation.isOver, true)) return;
    // Later: a network may answer inside the call that asked it.
    state->conclusion = Timer({.onTick = [screen = preparation.screen, isReady] {
        state->queue.pop_front();
        state->isPreparing = false;
        if (std::exchange(state->screens[screen].showWhenReady, false) && isReady) showReady(screen);
        prepareNext();
    }});
}

void ask(const std::shared_ptr<Preparation>& preparation);

void moveOn(Attempt& attempt) {
    if (std::exchange(attempt.hasMovedOn, true)) return;
    attempt.hasSuccessor = !attempt.preparation->networks.empty();
    if (attempt.hasSuccessor) ask(attempt.preparation);
}

void take(const std::weak_ptr<Attempt>& asked, const std::shared_ptr<Interstitial>& ad) {
    const auto attempt = asked.lock();
    if (!attempt) return;  // its time was up
    Preparation& preparation = *attempt->preparation;
    if (ad && !ad->screen.empty() && ad->screen != preparation.screen) return;
    std::erase(state->attempts, attempt);
    if (ad) {
        state->prepared.push_back({ad, attempt->network});
        return conclude(preparation, true);
    }
    moveOn(*attempt);
    if (!attempt->hasSuccessor) conclude(preparation, false);
}

// The next network of the list.
void ask(const std::shared_ptr<Preparation>& preparation) {
    const auto attempt = std::make_shared<Attempt>(Attempt{preparation, preparation->networks.front()});
    preparation->networks.pop_front();
    state->attempts.push_back(attempt);
    const std::weak_ptr<Attempt> asked = attempt;
    attempt->patience = Timer({.duration = kPatience, .onTick = [asked] {
                                   if (const auto slow = asked.lock()) moveOn(*slow);
                               }});
    attempt->limit = Timer({.duration = kTimeLimit, .onTick = [asked] { take(asked, nullptr); }});
    attempt->begin = Timer({.onTick = [asked] {
        const auto begun = asked.lock();
        state->networks.at(begun->network)->prepareInterstitial(begun->preparation->screen, [asked](auto ad) {
            take(asked, ad);
        });
    }});
}

void prepareNext() {
    if (state->isPreparing || state->isOnScreen || state->queue.empty()) return;
    state->isPreparing = true;
    const auto preparation = std::make_shared<Preparation>(Preparation{.screen = state->queue.front()});
    Screen& screen = state->screens[preparation->screen];
    if (screen.prob > 0) {
        screen.order = drawOrder(screen.candidates);
        preparation->networks.assign(screen.order.begin(), screen.order.end());
    }
    if (preparation->networks.empty())
        conclude(*preparation, false);
    else
        ask(preparation);
}

void onResume() {
    const double away = Clock::wallTime() - state->suspendedAt;
    if (away > kLongBreak && state->isOnScreen) onClosed();
    if (away <= kFreshness) return;
    state->prepared.clear();
    fillEmptyScreens();
}

void addScreens(const AdsDocument& document) {
    if (!document.screens) return;
    auto rules = *document.screens;
    rules.try_emplace(kDefaultScreen,
                      AdsDocument::Screen{.prob = 0.3, .initialLoadPriority = -1, .ignoreCutOff = true});
    std::multimap<double, std::string> first;
    for (const auto& [name, rule] : rules) {
        Screen screen{.prob = rule.prob,
                      .cutOff = rule.ignoreCutOff ? -1 : document.cutOffTimer,
                      .candidates = candidatesFor(document, rule),
                      .isInUse = document.screens->contains(name)};
        screen.order = drawOrder(screen.candidates);
        state->screens.emplace(name, std::move(screen));
        if (rule.initialLoadPriority >= 0) first.emplace(rule.initialLoadPriority, name);
    }
    for (const auto& [priority, name] : first) prepare(name);
}

}  // namespace

void start(const AdsDocument& document, Networks networks) {
    state.emplace(State{.networks = std::move(networks), .showAfterCalls = document.showAfterCalls});
    const Json counter = ZBTableToFile::readMap(kCounterFile);
    if (const auto count = counter.find("showCount"); count != counter.end() && count->is_number())
        state->showCount = count->get<int>();
    state->suspend =
        Application::on(Application::Event::kSuspend, [] { state->suspendedAt = Clock::wallTime(); });
    state->resume = Application::on(Application::Event::kResume, onResume);
    addScreens(document);
}

void stop() { state.reset(); }

bool showInterstitial(const std::string& key) {
    if (!state) return false;
    ++state->showCount;
    ZBTableToFile::write({{"showCount", state->showCount}}, kCounterFile);
    if (state->showCount <= state->showAfterCalls || state->isOnScreen || state->screens.empty())
        return false;

    const std::string name = state->screens.contains(key) ? key : kDefaultScreen;
    Screen& screen = state->screens[name];
    screen.isInUse = true;
    state->waiting.insert(name);
    const double now = Clock::now() / 1000;
    if (now - state->lastRequest < screen.cutOff) return false;
    state->lastRequest = now;
    if (readyFor(name)) return showReady(name);
    screen.showWhenReady = true;
    prepare(name);
    return true;
}

void ignorePendingInterstitial() {
    if (state) state->waiting.clear();
}

}  // namespace ZBInterstitial
