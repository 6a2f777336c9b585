/*
 * Checks against the game's own table that steps link up once and stay linked, and that answers
 * build a new step at each call. Rows are picked by their shape rather than by id, so the table
 * must hold a line that leads on, a last line and an answer with a target.
 */
#include "story/DialogueData.h"
#include "Tests/HeardLog.h"

TEST(DialogueData, GoesOnStepByStep) {
    auto cfg = DialogueCfg::Instance();
    auto first = cfg->ConfigList().Find([](auto& row) { return !row->NextDialogueId.empty(); });
    auto talk = New<DialogueData>();
    talk->LoadDialogueId(first->DialogueId);
    EXPECT_EQ(talk->Message, first->Message);
    auto next = talk->NextDialogueData();
    EXPECT_EQ(next->dialogueId, first->NextDialogueId);
    EXPECT_EQ(talk->NextDialogueData(), next);    // read once, then kept

    auto added = New<DialogueData>();
    // The added step has no id of its own; it hangs behind the last line of the table's chain,
    // which this call builds to its end.
    talk->SetLastDialogue(added);
    EXPECT_EQ(talk->GetLastDialogueData(), added);
    // Loads a row with an empty follower over a step that was read before; the follower id from
    // its first row must remain.
    next->LoadDialogueId(cfg->ConfigList().Find([](auto& row) { return row->NextDialogueId.empty(); })->DialogueId);
    EXPECT_EQ(
        next->nextDialogueId, cfg->GetData(first->NextDialogueId)->NextDialogueId);    // a last line takes no old follower away

    HeardLog log;
    New<DialogueData>()->LoadDialogueId("D_none");
    EXPECT_EQ(log.Count("对话信息不存在:D_none"), 1);
}

TEST(DialogueData, AnAnswerLeadsOn) {
    auto asked = DialogueCfg::Instance()->ConfigList().Find(
        [](auto& row) { return row->SelectDatas.Any([](auto& answer) { return !answer->Dialogue.empty(); }); });
    auto answer = asked->SelectDatas.Find([](auto& one) { return !one->Dialogue.empty(); });
    auto there = answer->DialogueData();
    EXPECT_EQ(there->dialogueId, answer->Dialogue);
    EXPECT_NE(answer->DialogueData(), there);    // whoever asks again begins anew
    auto last = New<DialogueSelectData>();
    // 5 is the first index past "E". This answer has neither a target nor a stored step, so it
    // leads nowhere.
    last->ConfigIndex = 5;
    EXPECT_EQ(last->GetABCD(), "");
    EXPECT_FALSE(last->DialogueData());
}
