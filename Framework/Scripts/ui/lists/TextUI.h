#pragma once
#include "ui/BaseObject.h"

struct Image;
struct LocalizationLabel;
struct Sprite;

/// The base of what is shown over everything else.
struct BaseTopMessage : BaseObject {
    void OnDestroy() override;
};

/// A text and a picture: entries of lists and notices have them.
struct TextUI : BaseTopMessage {
    virtual void SetData(const string& text);    // as it is, no key
    virtual void SetData(const Ref<Sprite>& image);
    void SetData(const string& text, const Ref<Sprite>& image) {
        SetData(text);
        SetData(image);
    }
    void SetData(const Ref<Sprite>& image, const string& text) { SetData(text, image); }
    void SetData(const Ref<Sprite>& image, int number) { SetData(Text(number), image); }
    void SetData(int number, const Ref<Sprite>& image) { SetData(Text(number), image); }
    virtual void SetTextColor(Color color);
    virtual void SetImageColor(Color color);
    void DestroyTaskAfterDelay(float seconds);    // of real time
    void DestroySelf() { Ref<Entity>(entity)->Destroy(); }
    Ref<LocalizationLabel> textUI;
    Ref<Image> imageUI;
};
