/*
 * Fills the gallery's pages with copies of templates and lets its buttons try out friends, sounds,
 * windows and the island. OnAwake() hides the templates, then OnStart() makes a card for each
 * picture, line, friend and sound and shows the first page. The friends share one list of motions
 * and one index into it, so they change together. The town is loaded only when a page first needs
 * it, in a routine that runs on over several frames; rehearsals take place on its grid and so need
 * it loaded.
 */
#include "devtools/Gallery.h"
#include "animation/SpineAnimControl.h"
#include "behaviour/BehaviorTree.h"
#include "config/settings/AudiosDataCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "frame/TumbroLevelManager.h"
#include "frame/Visitor.h"
#include "graphics/Sprite.h"
#include "races/AnimalSportsMeetingModule.h"
#include "races/QTEUI.h"
#include "resources/Level.h"
#include "scene/DayNightModule.h"
#include "sound/AudioModule.h"
#include "town/grid/GridSystem.h"
#include "town/map/SceneBuildModule.h"
#include "tweens/VokPlayTween.h"
#include "ui/Controls.h"
#include "ui/LocalizationLabel.h"
#include "units/SceneUnit.h"
#include "units/UnitModule.h"

DESCRIBE(Gallery, BaseObject, pages, frames, pieceTemplate, iconTemplate, friendTemplate, soundTemplate, lineTemplate, paper,
    veil, hours, rehearsals, motionLabel, said, valueLabel, hurdles, ShowPage, ShowFrame, CloseFrame, ShowHour, Rehearse,
    NextMotion, TurnFriends, PlaySound, Say, ShowValue, Push);

void Gallery::OnAwake() {
    BaseObject::OnAwake();
    // The templates stay in the scene as patterns, and would otherwise show as blank cards among
    // their copies.
    for (auto& pattern : {pieceTemplate, iconTemplate, friendTemplate, soundTemplate, lineTemplate}) pattern->SetActive(false);
    // A frame without an entity named "Close" simply gets no such button.
    for (auto& frame : frames)
        if (auto cross = frame->Find("Close")) cross->GetComponent<Button>()->onClick += {this, &Gallery::CloseFrame};
}

void Gallery::OnStart() {
    BaseObject::OnStart();
    AddPictures("skin", pieceTemplate);
    AddPictures("icons", iconTemplate);
    AddLines();
    AddFriends();
    AddSounds();
    ShowPage("Pieces");
}

// The copy goes beside its pattern, under the same parent, and has to be switched on because the
// pattern is off.
Ref<Entity> Gallery::AddTo(const Ref<Entity>& pattern) const {
    auto copy = Instantiate(pattern, pattern->Parent());
    copy->SetActive(true);
    return copy;
}

void Gallery::ShowPage(string name) {
    for (auto& page : pages) page->SetActive(page->name == name);
    // Both pages look onto the town, so the paper that would cover it goes away.
    const bool showsIsland = name == "Windows" || name == "Island";
    paper->SetActive(!showsIsland);
    // The flag is set before loading begins, so switching pages meanwhile does not load the town a
    // second time.
    if (showsIsland && !std::exchange(hasIsland, true)) StartRoutine(OpenIsland());
}

void Gallery::Say(string what) { said->ChangeText("按下了：" + what); }

// ---- pieces, controls

/// All of a folder, each in its own size as long as there is room.
void Gallery::AddPictures(const string& folder, const Ref<Entity>& pattern) const {
    for (auto& sprite : LoadFolder<Sprite>(folder)) {
        auto card = AddTo(pattern);
        auto picture = card->Find("picture")->GetComponent<Image>();
        // Must be read before SetNativeSize(), which replaces the size of the template with that
        // of the picture.
        const Vector2 room = picture->Rectangle()->Size();
        picture->sprite = sprite;
        picture->SetNativeSize();
        // Only ever shrinks, and by one factor for both sides: 200 x 50 in a room of 100 x 100
        // gives min(1, 0.5, 2) = 0.5. A smaller picture stays at 1.
        picture->entity->localScale = Vector3(std::min({1.0f, room.x / sprite->size.x, room.y / sprite->size.y}));
        // Cuts off the folder and the slash: "icons/coin" is labelled "coin".
        card->Find("nameLabel")->GetComponent<LocalizationLabel>()->ChangeText(sprite->path.substr(folder.size() + 1));
    }
}
void Gallery::AddLines() {
    for (int number = 1; number <= 30; ++number) {
        const string text = Format("第 {0} 位邻居", number);
        auto line = AddTo(lineTemplate);
        line->FindComponent<LocalizationLabel>(true)->ChangeText(text);
        // The text is captured by value, as the click comes long after this turn of the loop.
        line->GetComponent<Button>()->onClick += {this, [this, text] { Say(text); }};
    }
}
void Gallery::ShowValue(float value) { valueLabel->ChangeText(Text(RoundToInt(value))); }
void Gallery::Push() {
    // Only a push that finds the flag off sets up the bar and starts its time; that same push then
    // counts as a click, too. While the flag stays on, later pushes only click.
    if (!std::exchange(AnimalSportsMeetingModule->isOnPlaying, true)) {
        hurdles->OnInit();
        hurdles->TimeStart();
    }
    hurdles->OnClickScreen({});
}

// ---- friends: all do the same thing

void Gallery::AddFriends() {
    for (auto& unit : SceneUnitCfg::Instance()->ConfigList()) {
        auto data = Load<SkeletonData>(Format("SceneUnit/{0}/{0}_SkeletonData", unit->SkeletonRes));
        // A friend whose skeleton cannot be loaded gets no card, and the others still appear.
        if (!data) continue;
        auto card = AddTo(friendTemplate);
        auto figure = card->FindComponent<SpineController>(true);
        figure->Controller()->Reset(data);
        card->Find("textUI")->GetComponent<LocalizationLabel>()->ChangeText(unit->SceneUnitName);
        friends.Add(figure);
        // Collects the motions of all friends, each name once, in the order in which they first
        // turn up.
        for (auto& one : data->animations) motions.AddOnce(one->name);
    }
    ShowMotion();
}
void Gallery::NextMotion() {
    // Starts over after the last: with 3 motions, 2 is followed by 0. The test for empty keeps the
    // remainder from dividing by zero.
    motion = motions.IsEmpty() ? 0 : (motion + 1) % motions.Count();
    ShowMotion();
}
void Gallery::TurnFriends() {
    for (auto& figure : friends) {
        // A negative scale mirrors the figure, so a second turn brings it back.
        figure->entity->localScale.x *= -1;
        const auto place = RectTransform::Of(figure->entity);    // the tail needs its room on the other side
        place->AnchoredPosition(place->AnchoredPosition() * Vector2(-1, 1));
    }
}
void Gallery::ShowMotion() {
    if (motions.IsEmpty()) return;
    motionLabel->ChangeText(motions[motion]);
    // Not every skeleton has every motion; a friend without this one goes on with what it was
    // doing.
    for (auto& figure : friends)
        if (auto ctl = figure->Controller(); ctl->SkeletonComponent()->skeletonData->FindAnimation(motions[motion]))
            ctl->SetAnimation(0, motions[motion], true);
}

// ---- sounds

void Gallery::AddSounds() {
    for (auto& sound : AudiosDataCfg::Instance()->ConfigList()) {
        auto entry = AddTo(soundTemplate);
        entry->name = sound->AudioId;
        entry->FindComponent<LocalizationLabel>(true)->ChangeText(sound->AudioId);
        // The id is copied into the handler, so each button keeps its own sound.
        entry->GetComponent<Button>()->onClick += {this, [this, id = sound->AudioId] { PlaySound(id); }};
    }
}
void Gallery::PlaySound(string audioId) { AudioModule->PlayEffect(audioId); }

// ---- the island, and windows over it

/// The town as a new player finds it.
Routine Gallery::OpenIsland() {
    Visitor::IsReady(true);
    // Additive keeps the gallery's own scene open beside the town.
    Level::LoadNow(TumbroLevelManager::Town, LevelMode::Additive);
    co_await NextFrame();
    // Both the cells of the grid and the map must be done before the hour is set and the buttons
    // for hours and rehearsals appear.
    co_await Until([] { return !GridSystem::Instance()->IsInitingCellObject() && !SceneBuildModule->IsLoadingMap(); });
    ShowHour(10);
    hours->SetActive(true);
    rehearsals->SetActive(true);
}
// The clock is set in minutes: 10 becomes 600.
void Gallery::ShowHour(float hour) { DayNightModule->SetDayTimeM(hour * 60); }

void Gallery::Rehearse(string tree) {
    // One rehearsal at a time: the former stage goes, with its friends and its tree, even in
    // mid-play.
    if (rehearsal) rehearsal->entity->Destroy();
    auto stage = Instantiate(LoadTemplate("Scene/Rehearsal"), GridSystem::Instance()->SeneEffectParent);
    // Without that point, the stage stays where it was created.
    if (auto point = UnitModule->GetIdObject<ActionPoint>("P_StartPoint")) stage->Position(point->entity->Position());
    rehearsal = stage->GetComponent<BehaviorTree>();
    rehearsal->External(Load<ExternalBehavior>("AI/Rehearsal/" + tree));
    rehearsal->SetVariable("Target", Ref<StaticObject>(stage->FindComponent<SceneUnit>()));
    // Tree, target and this handler are all in place before EnableBehavior(), so that even a tree
    // that ends at once is reported. Having a variable "done" counts as played to the end,
    // whatever its value; without it, the tree is reported as broken off.
    rehearsal->onBehaviorEnd += {this, [this, tree](Ref<BehaviorTree> played) {
        said->ChangeText((played->HasVariable("done") ? "演完了：" : "断了：") + tree);
    }};
    rehearsal->EnableBehavior();
}

/// As the game opens and closes its windows.
static void Open(const Ref<Entity>& object, bool isOpen) {
    // Keeps a window that is already as wanted from playing its motion again.
    if (object->IsActive() == isOpen) return;
    auto motion = object->GetComponent<VokPlayTween>();
    // With a motion, a closing window is not switched off here, as it must stay visible while the
    // motion plays backwards.
    if (isOpen || !motion) object->SetActive(isOpen);
    if (!motion) return;
    // Puts the motion at the end it starts from: the beginning for opening, the end for closing.
    isOpen ? motion->SetupToBeginning() : motion->SetupToEnd();
    motion->Play(isOpen);
}
void Gallery::ShowFrame(string name) {
    Open(veil, true);
    // Opens the one with that name and closes the others in the same pass, so at most the window
    // asked for stays open if names differ.
    for (auto& frame : frames) Open(frame, frame->name == name);
}
void Gallery::CloseFrame() {
    Open(veil, false);
    for (auto& frame : frames) Open(frame, false);
}
