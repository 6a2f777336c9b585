#pragma once

struct Camera;
struct Canvas;
struct RectTransform;

/// The launcher: the first object of the game, which lives to its end.
struct BaseFrameWork : Component {
    virtual void OnUninitialized() {}
    virtual void OnInitialized() {}
    virtual void OnLaunch() {}
    void FakeLowMemory();

    void Awake() override;
    void Start() override { OnLaunch(); }
    void OnDestroy() override;
    void OnApplicationPause(bool isPaused) override;
    void OnApplicationFocus(bool hasFocus) override;
    void OnApplicationQuit() override;
};

/// Puts the framework's services into Visitor, then signs in.
struct FrameWork : BaseFrameWork {
    void OnInitialized() override;
    void OnLaunch() override;
    void LoginSuccess();
    void LoginFail(const string& reason);

    // The screen. A start level without one gets that of UI/Screen
    Ref<Canvas> rootCanvas;
    Ref<Camera> rootCamera;
    Ref<Entity> viewLayer, windowLayer, topWindowLayer, messageLayer, topLayer;
    Ref<Entity> darkModalPrefab, cameraFacadePrefab;
protected:
    void FindScreen();
    /// In the order in which they need each other.
    void FillVisitor(Ref<BaseLoaderEngine> loader, Ref<BaseLevelManager> levels);
};

/// For tests and small programs: the services without login, and templates that are there within the call.
struct PlainFrameWork : FrameWork {
    void OnInitialized() override;
    void OnLaunch() override {}
};
