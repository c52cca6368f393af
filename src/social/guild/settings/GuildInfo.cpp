/*
 * Shows a guild's settings in one form that founds a guild, changes it or only displays it, as
 * guildInfoType says. The form edits guild_, a copy of what it was opened with, and its pop-ups
 * write into that copy through a callback that also redraws. The settings go to the server only
 * with Create or Confirm, which both check them with IsComplete and send what ToAsk builds.
 * Founding runs as the exchange "found", whose handler books the gems and enters the guild, while
 * a change is a plain request followed by an event.
 */
#include "social/guild/settings/GuildInfo.h"
#include "engine/record/Json.h"

#include "data/EnumMaterial.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/Trade.h"
#include "data/tables/worlds/DataGameWorld.h"
#include "engine/ui/TextInput.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/guild/GuildReports.h"
#include "social/guild/ShowGuild.h"
#include "ui/Ask.h"
#include "ui/OpenUIForm.h"
#include "ui/people/Faces.h"
#include "ui/scroll/Picker.h"

namespace kelvrax {
namespace {

// The position is the row in the mode picker and the text is what joinLimitMode stores. Each text
// must also be the name of a GameMode, because ShowConditions dereferences the result of that
// lookup.
const std::vector<std::string> Modes{"Normal", "Hard", "Hell"};

void Founded(const GuildReqDto&, const FoundedGuildDto& guild, Grant& grant) {
    grant.With([guild] {
        ServerTook(EnumMaterial::gem, GuildControl::Prices().found, guild.gems,
                   {"buy", "guild_window", "guild_create", "guild_create", "material"});
        // Entering, the event and the report wait for the commit, so listeners don't hear of a
        // guild before its payment is stored. Enter comes before the event, so that they find the
        // guild already set. The guild is captured by value because this runs after Founded has
        // returned.
        DBComponent::AfterCommit([guild] {
            GuildControl::Enter(guild);
            FireNow(JoinGuildEventArgs{guild});
            GuildReports::clan_action(GuildActionEnum::Creation);
        });
    });
}
const Trade found(GuildApi::CreateGuild, Founded);

class GuildInfo final : public Form<GuildInfoEnterData> {
    UI_NODE(Node, guildEmblemItem);
    UI_NODE(Node, emblemDesign);
    UI_NODE(Label, txtId);
    UI_NODE(Label, txtNoName);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtNoBulletin);
    UI_NODE(Label, txtBulletin);
    UI_NODE(Label, txtLanguage);
    UI_NODE(Label, txtCondition);
    UI_NODE(Button, btnEmblem);
    UI_NODE(Button, btnName);
    UI_NODE(Button, btnBulletin);
    UI_NODE(Button, btnLanguage);
    UI_NODE(Button, btnFree);
    UI_NODE(Button, btnApply);
    UI_NODE(Node, freeCheckObj);
    UI_NODE(Node, applyCheckObj);
    UI_NODE(Node, applyObj);
    UI_NODE(Button, btnJoinCondition);
    UI_NODE(Node, joinConditionObj);
    UI_NODE(Button, btnDropMask);
    UI_NODE(Picker, customModeScroll);
    UI_NODE(Picker, customLevelScroll);
    UI_NODE(Node, createObj);
    UI_NODE(Button, btnCreate);
    UI_NODE(Label, txtCreatePrice);
    UI_NODE(Label, txtCreatePriceRed);
    UI_NODE(Node, viewObj);
    UI_NODE(Button, btnConfirm);
    UI_NODE(Button, btnQuit);

    // Param().GuildDetail stays as it was at the opening, and both Confirm and IsComplete compare
    // against it.
    GuildDetailDto guild_;  // as it shall be

    void OnInit() override {
        Opens(btnEmblem, EnumUIForm::GuildChangeEmblem, &GuildDetailDto::logo);
        Opens(btnName, EnumUIForm::GuildEditName, &GuildDetailDto::name);
        Opens(btnBulletin, EnumUIForm::GuildEditBulletin, &GuildDetailDto::announcement);
        Opens(btnLanguage, EnumUIForm::GuildSetLanguage, &GuildDetailDto::language);
        Click(btnFree, [this] { return SetJoinType(GuildJoinType::free); });
        Click(btnApply, [this] { return SetJoinType(GuildJoinType::apply); });
        Click(btnJoinCondition, &GuildInfo::ShowConditions);
        Click(btnDropMask, [this] { joinConditionObj.SetActive(false); });
        // The picker gives a row, the setting holds a name: row 1 stores "Hard".
        customModeScroll.onChosen = [this](int mode) {
            Set(guild_.joinLimitMode, Modes.at(static_cast<std::size_t>(mode)));
        };
        // Rows count from 0 and chapters from 1, so row 4 stores chapter 5.
        customLevelScroll.onChosen = [this](int chapter) { Set(guild_.joinLimitChapter, chapter + 1); };
        Click(btnCreate, &GuildInfo::Create);
        Click(btnConfirm, &GuildInfo::Confirm);
        Click(btnQuit, [this] { Close(); });
    }

    void OnOpen() override {
        guild_ = Param().GuildDetail;
        joinConditionObj.SetActive(false);
        const GuildInfoType type = Param().guildInfoType;
        const bool edits = type != GuildInfoType::Member;
        txtId.GetNode().SetActive(type != GuildInfoType::Create);
        for (Button* button : {&btnEmblem, &btnName, &btnBulletin, &btnFree, &btnApply, &btnJoinCondition})
            button->GetNode().SetActive(edits);
        // Unlike the other edit buttons this one stays visible to a mere member and only stops
        // reacting.
        btnLanguage.SetInteractable(edits);
        applyObj.SetActive(!edits);
        createObj.SetActive(type == GuildInfoType::Create);
        viewObj.SetActive(type == GuildInfoType::Admin);
        Refresh();
        // This is what closes the form after founding: Founded fires the event, and Create itself
        // closes nothing.
        On<JoinGuildEventArgs>([this](const auto&) { Close(); });
    }

    void Refresh() {
        ShowEmblem(guildEmblemItem, &emblemDesign, guild_.logo);
        txtId.SetText("UID:" + guild_.uid);
        ShowText(txtName, txtNoName, guild_.name);
        ShowText(txtBulletin, txtNoBulletin, guild_.announcement);
        txtLanguage.SetText(GuildControl::GetLanguageName(guild_.language));
        txtCondition.SetText(JoinCondition(guild_));
        // Whatever isn't the name of "free" is shown as joining by application.
        const bool isFree = guild_.joinType == rec::NameOf(GuildJoinType::free);
        freeCheckObj.SetActive(isFree);
        applyCheckObj.SetActive(!isFree);
        const std::string gems = std::to_string(GuildControl::Prices().found);
        for (Label* price : {&txtCreatePrice, &txtCreatePriceRed}) price->SetText(gems);
        // Both labels carry the same price and just one is visible, the red one when the gems
        // don't suffice. Having exactly the price is enough.
        txtCreatePrice.GetNode().SetActive(Affords());
        txtCreatePriceRed.GetNode().SetActive(!Affords());
    }
    static bool Affords() {
        return MaterialDataManager::GetMaterialCount(EnumMaterial::gem) >= GuildControl::Prices().found;
    }
    static void ShowText(Label& label, Label& none, const std::string& text) {
        label.SetPlain(text);
        label.GetNode().SetActive(!text.empty());
        none.GetNode().SetActive(text.empty());
    }

    // After the opening, changes to guild_ go through here, so the screen keeps in step with the
    // copy. Writing to a field directly would leave the old value on display.
    template <class T, class V>
    void Set(T& setting, V value) {
        setting = std::move(value);
        Refresh();
    }
    // The member pointer says which text of guild_ the pop-up edits. That text is read at the
    // click and not when the button is bound, so a second opening starts from the last change.
    void Opens(Button& button, EnumUIForm form, std::string GuildDetailDto::*setting) {
        Click(button, [this, form, setting] {
            // The pop-up calls this later, when the form may be gone. The Ref then tests false and
            // the change is dropped.
            const auto change = [form = Ref<GuildInfo>(this), setting](const std::string& value) {
                if (form) form->Set(form->guild_.*setting, value);
            };
            OpenUIForm(form, GuildSetting{guild_.*setting, change});
        });
    }
    // Returns whether the type changed. Choosing the one already set leaves guild_ alone and
    // redraws nothing.
    bool SetJoinType(GuildJoinType type) {
        if (guild_.joinType == rec::NameOf(type)) return false;
        Set(guild_.joinType, std::string(rec::NameOf(type)));
        return true;
    }

    // Chapters that all modes have.
    void ShowConditions() {
        // The same button opens and shuts the panel, and the pickers are filled only when it
        // opens.
        joinConditionObj.SetActive(!joinConditionObj.Active());
        if (!joinConditionObj.Active()) return;
        std::vector<std::string> modes, chapters;
        int most = INT32_MAX;
        for (const std::string& mode : Modes) {
            modes.push_back(Texts::Get("Common/" + mode));
            const auto* last = GetData<DataGameWorld>().GetMaxGameWorld(*rec::FromName<GameMode>(mode));
            // The mode that reaches least far sets the limit, and one without a last world counts
            // as 1. Last chapters of 30, 20 and 25 offer 1 to 20.
            most = std::min(most, last ? last->RealWorldId : 1);
        }
        for (int chapter = 1; chapter <= most; ++chapter) {
            const std::array number{std::to_string(chapter)};
            chapters.push_back(Texts::Fill(Texts::Get("Common/CH"), number));
        }
        customModeScroll.Show(modes, static_cast<int>(std::ranges::find(Modes, guild_.joinLimitMode) - Modes.begin()));
        // A stored chapter outside the offered range selects the nearest row: with 20 chapters, 25
        // selects row 19 and 0 selects row 0.
        customLevelScroll.Show(chapters, std::clamp(guild_.joinLimitChapter, 1, most) - 1);
    }

    bool IsComplete() const {
        // Neighbours' guilds that an older version has named may have a longer one.
        const bool keepsName = !guild_.name.empty() && guild_.name == Param().GuildDetail.name;
        // An unchanged name passes without the rule, but an empty one never does. When founding,
        // the name starts out empty and so equals the original, which is why keepsName also asks
        // that there be one.
        if (!keepsName && !GuildControl::IsNameLegal(guild_.name)) return false;
        if (guild_.announcement.empty()) ShowTip("Guild bulletin cannot be empty!");
        return !guild_.announcement.empty();
    }
    // Serves founding and changing alike. Everything but the data version comes from guild_, so a
    // setting added to the form has to be added here as well to be sent.
    GuildReqDto ToAsk() const {
        return {.Id = guild_.id,
                .Name = guild_.name,
                .Logo = guild_.logo,
                .Announcement = guild_.announcement,
                .JoinType = guild_.joinType,
                .JoinLimitMode = guild_.joinLimitMode,
                .JoinLimitChapter = guild_.joinLimitChapter,
                .Language = guild_.language,
                .DataVersionKey = GuildControl::DataVersionKey()};
    }

    // The server takes the price with it, so there is neither a guild for nothing nor a price for none. What was typed
    // stays when it refuses.
    Task<> Create() {
        if (!Affords()) co_return ShowTip("Not Enough Gems");
        if (!IsComplete()) co_return;
        const NetWait wait;
        // Awaited before the founding, because the server takes the price itself and should know
        // of the gems gained so far.
        co_await MaterialSync::Instance().SendGains(EnumMaterial::gem);
        // On success nothing is left to do here, since Founded does the booking, the entering and
        // the event. A refusal leaves the form open with guild_ as it was.
        const auto founded = co_await found(ToAsk());
        if (!founded) GuildControl::OnRefusal(founded.Code());
    }
    Task<> Confirm() {
        const GuildDetailDto& old = Param().GuildDetail;
        // Comparing the JSON covers the written record without naming its fields. If nothing was
        // changed, the form closes without a request.
        if (rec::ToJson(old) == rec::ToJson(guild_)) co_return Close();
        if (!IsComplete()) co_return;
        // Ask is given the refusal handler, so a failure only has to return here, and the form
        // stays open with the changes.
        const auto changed = co_await Ask(GuildApi::UpdateGuild(ToAsk()), GuildControl::OnRefusal);
        if (!changed) co_return;
        GuildReports::ChangeInfo(old, ToAsk());
        // Listeners get the guild as the server answered it, not the edited copy.
        FireNow(UpdateGuildInfoEventArgs{*changed});
        Close();
    }
};
REGISTER_FORM(GuildInfo);

class GuildCreateItem final : public ItemView<std::string> {
    UI_NODE(Label, ShowTex);
    void OnShow() override { ShowTex.SetText(Data()); }
};
REGISTER_ITEM(GuildCreateItem);

// Both edit one text, by a rule of their own.
class GuildTextForm : public Form<GuildSetting> {
    UI_NODE(engine::TextInput, inputField);
    UI_NODE(Button, btnConfirm);

    // The one thing the derived forms decide, asked when the player confirms. False keeps the form
    // open with the typed text and without a word from here, so a rule that wants to explain
    // itself shows its own tip, as the bulletin's does.
    virtual bool IsLegal(const std::string& text) const = 0;
    void OnInit() override {
        Click(btnConfirm, [this] {
            if (!IsLegal(inputField.Text())) return;
            // Hands the text to the opener's callback, which for GuildInfo writes it into guild_.
            // The server isn't asked here.
            Param().change(inputField.Text());
            Close();
        });
    }
    void OnOpen() override { inputField.Set(Param().value); }
};
class GuildEditName final : public GuildTextForm {
    // The same rule that IsComplete applies to a changed name, so a name accepted here isn't
    // turned down there by a different one.
    bool IsLegal(const std::string& text) const override { return GuildControl::IsNameLegal(text); }
};
class GuildEditBulletin final : public GuildTextForm {
    bool IsLegal(const std::string& text) const override {
        if (text.empty()) ShowTip("Guild bulletin cannot be empty!");
        return !text.empty();
    }
};
REGISTER_FORM(GuildEditName);
REGISTER_FORM(GuildEditBulletin);

// The children of content are the languages, and a child's node name is the very value stored in
// the guild. Renaming a node therefore changes what is saved. Each child needs a Button, since
// OnInit dereferences it unasked.
class GuildSetLanguage final : public Form<GuildSetting> {
    UI_NODE(Node, content);

    void OnInit() override {
        for (std::size_t i = 0; i < content.ChildCount(); ++i)
            Click(*content.Child(i).Get<Button>(), [this, i] { Choose(i); });
    }
    void OnOpen() override {
        // A stored language that no child is named after leaves the first one marked, without
        // changing the setting.
        std::size_t chosen = 0;
        for (std::size_t i = 0; i < content.ChildCount(); ++i)
            if (content.Child(i).Name() == Param().value) chosen = i;
        Show(chosen);
    }
    void Show(std::size_t chosen) {
        for (std::size_t i = 0; i < content.ChildCount(); ++i) Markup::SetOn(content.Child(i), i == chosen);
    }
    // The choice applies at once, with no confirming, and the form stays open so that another can
    // be tried.
    void Choose(std::size_t i) {
        Show(i);
        Param().change(content.Child(i).Name());
    }
};
REGISTER_FORM(GuildSetLanguage);

}  // namespace
}  // namespace kelvrax
