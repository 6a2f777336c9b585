#pragma once
#include "modules/ModuleControl.h"
#include "ui/BaseObject.h"

struct Graphic;
struct LocalizationLabel;
struct Material;
struct SpriteRenderer;

/// Something whose colour follows the light: over half the day as far as it is light, or over the whole day by the clock.
struct BaseSceneDayNightColor : BaseObject, ModuleControl {
    void OnEnable() override;
    virtual void SetColor(Color color) = 0;
    void UpdateLightIntensity(float value, bool day);
    Gradient gradient;        // over 0 to 1
    bool isDay = true;        // the half that it follows; in the other it stays as it was
    bool allCheck = false;    // the whole day instead
};

/// Leads a colour of a material that many pictures share.
struct SceneDayNightColorMaterial : BaseSceneDayNightColor {
    void SetColor(Color color) override;
    virtual string ColorKey() const { return "_Color"; }
    Ref<Material> material;
    float hdrSize = 1;    // times the colour
};
struct SceneDayNightColorSetKeyMaterial : SceneDayNightColorMaterial {
    string ColorKey() const override { return colorKey; }
    string colorKey;
};

/// Leads the colour of the picture on its own object.
struct SceneDayNightBG : BaseSceneDayNightColor {
    void OnAwake() override;
    void SetColor(Color color) override;
    Ref<SpriteRenderer> spriteRenderer;
};

struct UIDayNightCountainer : Object {
    Ref<Graphic> image;    // none, and no text: the picture on the object itself
    Ref<LocalizationLabel> text;
    Gradient gradient;
};
/// Colours parts of a window by the hour: while it is open, or just when it opens.
struct UIDayNightBG : BaseObject, ModuleControl {
    void OnEnable() override;
    void UpdateLightIntensity(float value, bool day);
    List<Ref<UIDayNightCountainer>> uiDayNightCountainers;
    bool isDay = true, allCheck = false;    // as above
    bool checkOnenable = false;
};

/// Two hands that show the island's time.
struct SceneClock : BaseObject, ModuleControl {
    void OnEnable() override;
    void Reset() { Turn(0); }
    void OnDayNightTimeChange() { Turn(1); }
    Ref<Entity> minuteHand, hourHand;
    float minuteAngle = 6, hourAngle = 30;    // degrees for a minute, for an hour
private:
    void Turn(float seconds);
};
