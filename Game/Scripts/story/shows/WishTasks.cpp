// Who acts on a stage, and what a friend says there about his wish.
#include "config/story/DialogueCfg.h"
#include "config/units/SceneUnitCfg.h"
#include "production/WishModule.h"
#include "story/DialogueData.h"
#include "story/dialogue/DialogueWindow.h"
#include "units/ai/UnitTasks.h"

namespace {

/// An actor becomes the friend whom the show is about.
struct BaseBDInitSceneUnit : BDAction, ModuleControl {
    virtual string SceneUnitId() const { return {}; }
    void OnActionStart() override;
    Shared<Ref<SceneUnit>> sceneUnit;
};
struct BDInitSceneUnit : BaseBDInitSceneUnit {
    string SceneUnitId() const override;
    bool getFromList = false;
    Shared<List<string>> sceneUnitIds;
    int index = 0;
    Shared<string> sceneUnitId;
};
struct BDInitWishlistSceneUnit : BaseBDInitSceneUnit {
    string SceneUnitId() const override { return WishModule->GetWishWaitSceneUnitId(); }
};

/// He tells what he wishes for; later, how glad he is. Over when all is read.
struct BDPlayWishlistBeginsDialogue : BDAction, ModuleControl {
    void OnActionStart() override { Tell(WishModule->GetWishDialogueBegins(), WishModule->GetWishWaitSceneUnitId(), false); }
protected:
    void Tell(const string& dialogueId, const string& unitId, bool isAlwaysHe);    // else whom the line names
};
/// The show is about him; at the board somebody else may wait already.
struct BDPlayWishlistEndsDialogue : BDPlayWishlistBeginsDialogue {
    void OnActionStart() override {
        const string unitId = Owner()->GetVariable<string>("SceneUnitId");
        Tell(WishModule->GetWishDialogueEnds(unitId), unitId, true);
    }
};
/// What he says while he waits at the board: once, however often he comes back to it.
struct BDPlayWishlistWait : BaseBDStaticObjectTalk {
    BDPlayWishlistWait() { waitTime = 3; }
    void OnActionStart() override {
        WishModule->saidAtBoard.AddOnce(TalkMessageId()) ? BaseBDStaticObjectTalk::OnActionStart() : TaskSuccess();
    }
    string TalkMessageId() const override { return WishModule->GetWishDialogueWait(); }
};

}    // namespace

DESCRIBE(BaseBDInitSceneUnit, BDAction, sceneUnit);
DESCRIBE(BDInitSceneUnit, BaseBDInitSceneUnit, getFromList, sceneUnitIds, index, sceneUnitId);
DESCRIBE(BDInitWishlistSceneUnit, BaseBDInitSceneUnit);
DESCRIBE(BDPlayWishlistBeginsDialogue, BDAction);
DESCRIBE(BDPlayWishlistEndsDialogue, BDPlayWishlistBeginsDialogue);
DESCRIBE(BDPlayWishlistWait, BaseBDStaticObjectTalk);

void BaseBDInitSceneUnit::OnActionStart() {
    const auto actor = sceneUnit.Get();
    const string id = SceneUnitId();
    if (!actor || id.empty()) return TaskFailure();
    actor->sceneUnitId = id;
    if (SceneUnitCfg::Instance()->GetSportUnitAni(id)) actor->resourcesType = SceneUnitSpineResourcesType::Sport;
    actor->Init(true);
    TaskSuccess();
}
string BDInitSceneUnit::SceneUnitId() const {
    if (!getFromList) return sceneUnitId.Get();
    const auto ids = sceneUnitIds.Get();
    return index >= 0 && index < ids.Count() ? ids[index] : string();
}

void BDPlayWishlistBeginsDialogue::Tell(const string& dialogueId, const string& unitId, bool isAlwaysHe) {
    if (!DialogueCfg::Instance()->HasData(dialogueId)) {
        LogError("ActionDialogue error: dialogueId = {0}", dialogueId);
        return TaskFailure();
    }
    auto data = OpenDialogueData::Of(dialogueId, {this, &BDPlayWishlistBeginsDialogue::TaskSuccess});
    if (isAlwaysHe || data->dialogueData->SceneUnitId.empty()) data->dialogueData->SceneUnitId = unitId;
    DialogueWindow::Show(data);
}
