/*
 * Renders windows described in markup and saves them as PNG files under /tmp/ui to be looked at.
 * The tests hold no EXPECT, so they do not judge the pictures themselves. Show turns a markup
 * constant into an object tree under a fresh canvas, the test fills in what the markup leaves
 * open, and All or Shot runs frames, saves the picture and prints what drawing it cost. World goes
 * without Show: it sets up its own camera and places a bubble and a text in the scene.
 */
#include "graphics/Screen.h"
#include "input/Input.h"
#include "graphics/Camera.h"
#include "text/TextMotion.h"
#include "resources/Template.h"
#include "ui/Controls.h"
#include "text/Label.h"
#include <gtest/gtest.h>

static Ref<Entity> Root() {
    auto root = New<Entity>("canvas");
    root->AddComponent<CanvasScaler>();
    root->AddComponent<Canvas>();
    return root;
}

// The three tabs have names but no text, and the list is empty: the Friends test adds the titles
// and entries once the window is built. Its lookups by name are used unchecked, so rename an
// element in both places.
constexpr string_view Friends = R"xml(<ui>
 <large-window name="FriendWindow" title="好友" top="64">
  <row>
   <row gap="8"><tab name="t1"/><tab name="t2"/><tab name="t3"/></row>
   <space/>
   <body name="friendCountLabel" color="soft" text="28/50"/>
  </row>
  <list name="l"/>
  <buttons>
   <body text="好友浇过水的作物，记得来收。"/>
   <space/>
   <primary name="waterRewardClickBtn" text="全部领取" width="360"/>
  </buttons>
 </large-window>
</ui>)xml";
// One line of the friend list. It is read once as a template and copied twelve times, so the
// copies all show the same name, level and number.
constexpr string_view Entry = R"xml(<ui>
    <entry name="template">
     <row name="child" grow="1">
      <picture name="av" sprite="Icon/Item/1101" size="112 112"/>
      <column align="Middle" grow="1">
       <heading name="textUI" text="Maple"/>
       <row><tag name="levelText" text="32级"/><caption name="stateText" text="在线"/><caption name="uidNumberText" text="编号：70412"/></row>
      </column>
      <row name="listButton">
       <round icon="delete"/>
       <round icon="gift"/>
       <button text="复制编号"/>
      </row>
     </row>
    </entry>
</ui>)xml";
// The start value 0.3 stands both on the Slider and on the bar beside it; keep the two equal so
// that the picture shows one state. Of the four items, the first goes without a rarity to show the
// plain look.
constexpr string_view Detail = R"xml(<ui>
 <medium-window name="DetailWindow" title="海岛礼包" height="720">
  <row gap="32" height="240">
   <obj size="240 240"><Image sprite="skin/slot_gold"/><picture sprite="Icon/Item/1101" size="160 160" pos="0 0"/></obj>
   <column gap="32" grow="1" align="Middle">
    <body text="一份小岛心意，打开看看吧。"/>
    <row><item picture="Icon/Item/1101" count="20"/><item picture="Icon/Item/1101" rarity="green" count="12"/><item picture="Icon/Item/1101" rarity="blue" count="2"/><item picture="Icon/Item/1101" rarity="gold" count="1"/></row>
   </column>
  </row>
  <obj grow="1"><Image sprite="skin/card"/><Layout kind="Column" padding="32 32 24 24" spacing="16"/>
   <row><strong text="购买数量"/><space/><caption text="已拥有 2"/></row>
   <row gap="48"><round icon="minus"/><obj grow="1" height="24" name="slider"><Slider value="0.3"/><bar name="fill2" value="0.3" fill="0"/><obj name="handle" size="96 96" pos="0 0"><Image sprite="skin/knob"/></obj></obj><round icon="plus"/></row>
  </obj>
  <buttons><body text="3 份，共"/><picture sprite="Icon/Item/1101" size="60 60"/><title text="3,600" color="green" align="Left"/><space/><primary text="购买" width="400"/></buttons>
 </medium-window></ui>)xml";
// The grid is empty here and gets its items in the Storage test.
constexpr string_view Storage = R"xml(<ui>
 <large-window name="StorageWindow" title="仓库" top="88">
 <row gap="24" grow="1">
  <column width="208" gap="0"><tab text="a" width="208"/><tab width="208"/><tab width="208"/><tab width="208"/><tab width="208"/></column>
  <grid name="items" columns="5"/>
  <column width="384" gap="16">
   <row align="Middle"><obj size="240 240"><Image sprite="skin/slot_white"/><picture sprite="Icon/Item/1101" size="160 160" pos="0 0"/></obj></row>
   <heading text="蓝尾鱼" align="Middle"/><caption text="已拥有 14" align="Middle"/>
   <body text="清晨最容易钓到，烤着吃很香。" align="Middle" width="300"/><space/>
   <button text="出售" width="384"/><primary text="送到厨房" width="384"/></column>
 </row></large-window></ui>)xml";
// The count is the number written on the item. The test's loop happens to make 42 copies too, but
// either number can change without the other.
constexpr string_view Item = R"xml(<ui><item name="it" picture="Icon/Item/1101" rarity="gold" count="42"/></ui>)xml";
// A raw string does not translate \n: the reader of the markup receives a backslash and an n here,
// not a line break.
constexpr string_view Alert = R"xml(<ui>
 <small-window name="AlertWindow">
  <heading text="花费 20 颗钻石，\n立即完成这次建造？" align="Middle" grow="1"/>
  <row align="Middle"><toggle name="tg" text="不再提醒"/></row>
  <buttons><button text="取消" width="344"/><primary text="确定" width="344"/></buttons>
 </small-window></ui>)xml";

// The size is set before the frames run, so layout and motions have 0.6 seconds at that size
// before the picture is taken.
static void Shot(const string& name, int width, int height) {
    Screen::SetSize(width, height);
    Frame::Run(0.6f);
    // The result of this capture is dropped. Only the second one, taken after Sprite::Finish and
    // one more frame, goes to the file, so sprites first asked for by this drawing have been
    // through Finish by then.
    Screen::Capture();
    Sprite::Finish();
    Frame::Step();
    Screen::Capture().Save("/tmp/ui/" + name + ".png");
    // Asked for after the second capture, not the first. The time is held in seconds and printed
    // in milliseconds: 0.004 becomes 4.00.
    auto f = Screen::LastPicture();
    printf("%s: calls %d quads %d time %.2f ms\n", name.c_str(), f.interfaceCalls, f.quads, double(f.seconds) * 1000);
}
// Returns the window rather than the root, so that a test can look up its elements by name. The
// name passed in is the one the wanted element has in the markup.
static Ref<Entity> Show(string_view xml, const string& name) {
    std::filesystem::create_directories("/tmp/ui");
    Screen::SetSize(1920, 1080);
    auto root = Root();
    // Created before the window, so it comes first among the root's children and the window
    // follows it.
    auto back = New<Entity>("back", root);
    back->AddComponent<Image>()->color = *Color::Parse("#7f9c6c");
    back->rect->Fill();
    auto window = Instantiate(TemplateFromText(xml, name), root);
    return window;
}
// The file name holds only the width, so no two sizes here may share one, or the later picture
// would overwrite the earlier. The four cover 16:9 twice, the wider 20:9 and the narrower 4:3.
static void All(const string& name) { for (auto [w, h] : {std::pair(1920, 1080), {2400, 1080}, {1440, 1080}, {1280, 720}}) Shot(Format("{0}-{1}", name, w), w, h); }

TEST(ZzUiLook, Friends) {
    auto window = Show(Friends, "FriendWindow");
    int i = 0;
    // The counter walks the titles in step with the names, so t1 gets the first and t3 the third.
    // A further tab needs an entry in both lists.
    for (auto* n : {"t1", "t2", "t3"}) window->Find(n)->FindComponent<SdfText>()->text = std::array{"我的好友", "好友申请", "寻找好友"}[size_t(i++)];
    // The markup has no element called parent: the list brings it along when it is built, and the
    // entries go under it, not under the list itself.
    auto parent = window->Find("l")->Find("parent");
    auto item = TemplateFromText(Entry, "template");
    for (int k = 0; k < 12; ++k) Instantiate(item, parent);
    All("friends");
}
TEST(ZzUiLook, Detail) { Show(Detail, "DetailWindow"); All("detail"); }
TEST(ZzUiLook, Alert) { Show(Alert, "AlertWindow"); All("alert"); }
TEST(ZzUiLook, Storage) {
    auto window = Show(Storage, "StorageWindow");
    auto item = TemplateFromText(Item, "it");
    // In five columns, 42 items make eight full rows and a ninth with two.
    for (int k = 0; k < 42; ++k) Instantiate(item, window->Find("items")->Find("parent"));
    All("storage");
}

// Sets controls side by side in the states a window may need. The object big is 200 by 60 at scale
// 2 and so covers 400 by 120, while turned is rotated, to show text under both. The bodies rich
// and long stay empty until the test writes to them.
constexpr string_view Gallery = R"xml(<ui>
 <obj name="GalleryWindow"><picture color="cream" fill="0"/>
  <column left="40" top="40" width="900" gap="24">
   <row><button name="off" text="已领取"/><primary name="off2" text="确定"/><danger text="删除"/><round icon="gift" name="off3"/></row>
   <row><field name="field" width="500"/><field name="field2" hint="名字或岛屿编号" width="320"/></row>
   <row><toggle text="开" on="on"/><toggle text="关"/><obj name="drop" size="300 96"><Image sprite="skin/field"/><Dropdown options="春天;夏天;秋天;冬天" value="1"/><body name="label" left="32" right="32" top="0" bottom="0"/></obj></row>
   <body name="rich"/>
   <body name="long" width="560"/>
   <row height="96"><item picture="Icon/Item/1101" count="999"/><picture name="pie" sprite="skin/round" size="112 112"/><picture name="grey" sprite="Icon/Item/1101" size="112 112"/><pill picture="Icon/Item/1101" text="48,250"/><disc icon="bag" dot="true"/></row>
  </column>
  <obj name="sky" right="0" top="0" bottom="0" width="900"><Image color="blue"/><onscene text="海边的风，吹过小镇" left="60" top="100" width="500" height="60"/>
    <obj name="turned" pos="0 100" size="400 100" rot="12"><Image sprite="skin/card"/><heading text="斜斜的纸片" align="Middle" fill="0"/></obj>
    <obj name="big" pos="0 -200" size="200 60" scale="2"><heading text="两倍大" align="Middle" fill="0" color="white"/></obj></obj>
 </obj></ui>)xml";
TEST(ZzUiLook, Gallery) {
    auto w = Show(Gallery, "GalleryWindow");
    // Three kinds of button are switched off, while the danger button in the same row stays on for
    // comparison.
    for (auto* n : {"off", "off2", "off3"}) w->Find(n)->GetComponent<Button>()->interactable = false;
    w->Find("rich")->GetComponent<SdfText>()->text = "普通 <b>粗体</b> <i>斜体 slanted</i> <color=#00ff00>绿色</color> <color=red>红</color> <u>下划线</u> <s>删除</s> x<sup>2</sup> <size=44>大</size> <mark=#F6C66E>标记</mark> <sprite=Icon/Item/1101>";
    w->Find("long")->GetComponent<SdfText>()->text = "Hello friends, 今天的天气很好，我们去海边钓鱼吧！别忘了带上面包 (bread) 和“小麦”。";
    w->Find("pie")->GetComponent<Image>()->fillMethod = FillMethod::Radial;
    w->Find("pie")->GetComponent<Image>()->fill = 0.7f;
    w->Find("grey")->GetComponent<Image>()->material = New<Material>(Shader::Find("Custom/Grayscale"));
    // Longer than the field is wide, to show what becomes of the part that does not fit. It is set
    // before Activate, so the field is already filled when it becomes active.
    w->Find("field")->GetComponent<InputField>()->Text("这是一个很长很长的名字，长得放不下这个框");
    w->Find("field")->GetComponent<InputField>()->Activate();
    Frame::Run(0.1f);
    Shot("gallery", 1920, 1080);
    // Opened only after the first picture, so gallery shows the dropdown closed and gallery2 shows
    // it open.
    w->Find("drop")->GetComponent<Dropdown>()->Open();
    // The next frames run at 1280 by 720, the size Shot sets, and this position lies within it.
    Input::Feed({.kind = InputKind::PointerMove, .pointer = -1, .position = {440, 640}});
    Shot("gallery2", 1280, 720);
}

TEST(ZzUiLook, World) {
    Screen::SetSize(1280, 720);
    auto eye = New<Entity>("eye");
    eye->tag = "MainCamera";
    eye->localPosition = {0, 0, -10};
    auto camera = eye->AddComponent<Camera>();
    camera->isOrthographic = true;
    auto bubble = New<Entity>("bubble");
    bubble->localPosition = {2, 1, 0};
    // Brings canvas units down to the scene: the box of 300 by 100 below becomes 3 by 1 world
    // units.
    bubble->localScale = Vector3(0.01f);
    bubble->AddComponent<Canvas>()->mode = CanvasMode::World;
    auto b = New<Entity>("b", bubble);
    b->AddComponent<Image>()->sprite = Load<Sprite>("skin/bubble");
    b->rect->Size({300, 100});
    auto t = New<Entity>("t", b)->AddComponent<SdfText>();
    t->text = "你好！Hello"; t->color = Color(0.3f, 0.2f, 0.3f); t->align = TextAlign::Middle;
    RectTransform::Of(t->entity)->Fill();
    auto mesh = New<Entity>("mesh");
    mesh->localPosition = {-3, -1, 0};
    auto m = mesh->AddComponent<TextMesh>();
    // This text has no canvas above it and stands directly in the scene. The string is not raw, so
    // \n is a real line break here.
    m->text = "面包房\nBakery"; m->size = 0.5f; m->outline = 0.04f;
    auto motion = t->entity->AddComponent<TextMotion>();
    Shot("world", 1280, 720);
    // Shot has already run 0.6 seconds, so the motion is started again and the second picture
    // catches it 0.24 seconds in.
    motion->Restart();
    Frame::Run(0.24f);
    Screen::Capture().Save("/tmp/ui/world2.png");
}
