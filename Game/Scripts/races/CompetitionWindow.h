/*
 * Declares the race window, its contents and the bubble for a rival off the screen. The window
 * only passes calls on to CompetitionUI, which holds the state of the display, while the course of
 * the race is kept in the race module. The bubble is independent of both and follows the module's
 * events and runners by itself.
 */
#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseActiveEffectUI.h"
#include "ui/BaseGamePopupWindow.h"

struct AvatarHeadUI;
struct BaseQTEUI;
struct Image;
struct LocalizationLabel;
struct ParticipateAnimalDisplay;
struct SceneUnit;
struct SkeletonGraphic;
struct VokPlayTween;

/// What stands over the race: who runs for whom, the bar that cheers them on, and how it ended.
struct CompetitionUI : BaseObject, ModuleControl {
    void InitDisplay();
    // Either value rewinds the panel's tween and sets whether the click area is active.
    void SetBattleInfoPanel(bool isActive);    // true starts the race
    void ClickScreen();
    void OnClickSkip();
    void ShowScoreBoard();    // how good everybody was
    void OnEnable() override;
    void Update() override;

    Ref<LocalizationLabel> sportsItem, sportsItemCalculateText, headerLabel, summaryHeaderLabel, matchResultLabel, mvpNameLabel,
        mvpScoreLabel, secondMVPNameLabel, secondMvpScoreLabel, selfCompetitionScene, opponentCompetitionScene, selfUsername,
        selfTotalScore, opponentUsername, opponentTotalScore, countingDownLabel;
    Ref<SkeletonGraphic> mvpIcon, secondMVPIcon;
    Ref<Image> selfRank, opponentRank;
    Ref<AvatarHeadUI> selfAvatar, opponentAvatar;
    Ref<Entity> clickArea, scoreInfoParent, secondMVP, skipBtn, clickTipParent, continueTip, howToCheer;
    Ref<VokPlayTween> battleInfoPanelTween, headerTween, summaryTween, clickTipTween;
    List<Ref<Image>> selfWay, opponentWay;    // how far both teams have come
    Ref<LocalizationLabel> pointsGain, medalsGain;
    // qteUI is null from the showing of the window until the first tap, and ClickScreen takes this
    // as the sign to set up a race.
    Ref<BaseQTEUI> defaultQTEUI, qteUI;              // the one of the template; the one in use
    List<Ref<Image>> selfPoints, oppponentPoints;    // rounds won
    Color selfMVPColor, opponentMVPColor, winColor, drawColor, failColor, defaultScoreColor, winScoreColor;
    // The last tap, or the start of the race if that is later; the tap from which the pause
    // between tap sounds is counted; and the last sound for not tapping.
    double lastClickTime = 0, playClickTime = 0, playunClickTime = 0;    // of the device's clock
private:
    void FirstClickScreen();
    void StartCompetition(const string& item);
    // Takes its own copy of the string, because the routine goes on after the caller has returned
    // and a reference might then point to nothing.
    Routine StartCountingDown(string item);
    void OnHeaderTweenEnd(const string& item);
    void Teach();
    Routine ClickTipCorouine();
    void HideClickTip();
    void OnOneRoundEnd();
    Routine AllowToGoOn();
    void Summarize();
    void UpdateUserInfo();
    void SetScoreInfo(const List<Ref<Image>>& pips, int score);
    // The player's share first, the rival's second; each fills all bars of its side.
    void ShowWays(std::pair<float, float> ways);
    void ShowGain(const Ref<LocalizationLabel>& label, int gain);
    void ShowBest(const string& unitId, bool isOwn, const Ref<SkeletonGraphic>& figure, const Ref<LocalizationLabel>& name);
};

struct CompetitionWindow : BaseGamePopupWindow {
    static Ref<CompetitionWindow> Instance() { return InstanceOf<CompetitionWindow>(); }
    void SetPlayerInfoActive(bool isActive);
    bool IsModal() const override { return false; }
    bool IsUseBlur() const override { return false; }
    bool IsUseTween() const override { return false; }
    bool CanBackScreen() const override { return false; }
    void OnShowed() override;
    // Looks the component up in the window's asset at each call, so the window keeps no reference
    // of its own.
    Ref<CompetitionUI> competitionUI() const;
};

/// Points to the rival's runner while he is out of sight.
struct CompetitionOpponentPosBubble : BaseActiveEffectUI, ModuleControl {
    bool OnUpdateIsActive(bool isActive) override;
    bool ShowOnTopWindow() const override { return true; }
    void OnShow() override;
    void OnEnable() override;
    void Update() override;
    Ref<Image> avatar;
    Ref<Entity> arrow, rightPos, leftPos;
    Ref<LocalizationLabel> distanceLabel;
private:
    void OnTouchEdge(Ref<SceneUnit> opponent);
    void OnExchange(Ref<ParticipateAnimalDisplay> runner);
    void ShowAvatar();
    // No real distance is -1, so the first one is always written to the label.
    int shownDistance = -1;
};
