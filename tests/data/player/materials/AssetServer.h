// The game server's side of the materials that it keeps, for tests: applies each change once, and can be made to fail.
#pragma once

#include <algorithm>
#include <atomic>
#include <map>
#include <set>

#include "HttpPeer.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "engine/record/Json.h"

// Constructing one points the game's requests at it, and nothing here sets the address back.
// Requests may be answered while the test reads or changes something, so mood and count are atomic
// and the balances have a lock.
class AssetServer {
public:
    enum Mood { Answers, LosesAnswers, IsDown };  // the second applies what it is asked all the same

    AssetServer() { kelvrax::Requests::SetBaseUrl(peer_.Url()); }

    std::atomic<Mood> mood = Answers;
    std::atomic<int> requests = 0;
    // A material that was never changed gets an empty entry here and counts as 0.
    std::int64_t Balance(int material) {
        const std::lock_guard lock(mutex_);
        return balances_["mt." + std::to_string(material)].leftCount;
    }

private:
    using Change = kelvrax::AssetChangeHisDto;
    using Balance_ = kelvrax::AssetInfoDto;
    template <class T>
    using Envelope = kelvrax::BaseRespDto<T>;

    // Every request is counted, even when the server is down. IsDown returns before anything is
    // applied, while LosesAnswers drops the answer only at the end, when the change has been made.
    std::string Answer(const std::string& request) {
        ++requests;
        if (mood == IsDown) return "";
        const std::lock_guard lock(mutex_);
        const std::string body = request.substr(request.find("\r\n\r\n") + 4);
        const std::string data = kelvrax::rec::FromJson<kelvrax::SignedData>(body).data;
        std::string answer;
        // The space after the path belongs to the match, so a longer path with the same beginning
        // isn't taken for this one.
        if (request.starts_with("POST /gameApi/asset/grantEx ")) {
            answer = ToEnvelope(Apply({kelvrax::rec::FromJson<Change>(data)}), [](const auto& all) { return all[0]; });
        } else if (request.starts_with("POST /gameApi/asset/changeMore ")) {
            answer = ToEnvelope(Apply(kelvrax::rec::FromJson<std::vector<Change>>(data)), [](const auto& all) { return all; });
        }
        return mood == LosesAnswers ? "" : HttpPeer::Ok(answer);
    }

    // Nothing is returned when one of them isn't covered; then none was applied.
    std::vector<Balance_> Apply(const std::vector<Change>& changes) {
        std::vector<Balance_> changed;
        // Looks through the whole batch before the first balance changes. A spend that was applied
        // before is passed over: with 5 left, spending 5 twice under one code succeeds both times
        // and ends at 0.
        for (const Change& change : changes) {
            const bool spends = change.changedCount < 0 && !applied_.contains({change.assetCode, change.uniqueCode});
            if (spends && !change.negative && balances_[change.assetCode].leftCount + change.changedCount < 0) return {};
        }
        for (const Change& change : changes) {
            Balance_& balance = balances_[change.assetCode];
            balance.assetCode = change.assetCode;
            // insert reports true only for a new pair of material and unique code. A repeat
            // changes neither balance nor version but still gets the current balance back.
            if (applied_.insert({change.assetCode, change.uniqueCode}).second) {
                balance.leftCount += change.changedCount;
                balance.version = ++version_;
            }
            // Drops the earlier entry, so a material changed twice in a batch appears once, with
            // its last balance.
            std::erase_if(changed, [&](const Balance_& other) { return other.assetCode == change.assetCode; });
            changed.push_back(balance);
        }
        return changed;
    }

    // The choice decides the type of the data, one balance or the list. It is only called on a
    // list that isn't empty, which is what allows all[0].
    template <class F>
    static std::string ToEnvelope(const std::vector<Balance_>& balances, F choose) {
        Envelope<std::decay_t<decltype(choose(balances))>> envelope;
        if (balances.empty()) envelope.code = 1001;
        else envelope.data = choose(balances);
        return kelvrax::rec::ToJson(envelope);
    }

    std::mutex mutex_;
    std::map<std::string, Balance_> balances_;
    std::set<std::pair<std::string, std::string>> applied_;
    std::int64_t version_ = 0;
    // Being last, it is also destroyed first, before the lock and maps its handler uses.
    HttpPeer peer_{[this](const std::string& request) { return Answer(request); }};  // the last member: it uses the others
};
