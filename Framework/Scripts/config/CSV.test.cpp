/*
 * Checks how the text of a design table becomes rows: splitting it into cells, the rules for
 * headers and keys, the typed reads of a line, and a whole table that is loaded, reloaded and
 * asked for rows. That table reads a real Dish file, so Write must run before it is made or
 * reloaded. The notations inside single cells come last. Messages are checked by counting them in
 * a HeardLog.
 */
#include <gtest/gtest.h>
#include "Tests/HeardLog.h"
#include "config/CSVConfig.h"
#include "config/ConfigUtil.h"
#include "resources/Profile.h"
#include "resources/Resources.h"

namespace {

// Sour is 5 and not 2, so a cell "5" shows that a member is also found by its number.
ENUM(Taste, Plain, Sweet, Sour = 5);
struct DishVO : Object {
    string Id, Name;
    int Price = 0;
};
struct DishCfg : CSVConfig<DishVO, DishCfg> {
    static constexpr const char* File = "Config/Dish";
    Ref<DishVO> OnDecodeCSVHandle(const CSVLine& line, string& key) override {
        auto row = New<DishVO>();
        // The decoder hands the key back through the parameter; a row that leaves it empty is not
        // kept.
        row->Id = key = line.GetString("Id");
        row->Price = line.GetInt("Price");
        // InitCSV decodes inside a Guard, so this costs the table one row and not the whole load.
        if (row->Price < 0) throw Error("a dish costs something");
        return row;
    }
    void OnParserEndHandle() override { ++loads; }
    int loads = 0;
};

void Write(const string& text) {
    const std::filesystem::path folder = Profile::Path("assets");
    std::filesystem::create_directories(folder / "Config");
    // The stream is a temporary, so the file is closed at the end of this statement, before a
    // table reads it.
    std::ofstream(folder / "Config/Dish.csv") << text;
    AssetFolders::Add(folder);
}

}    // namespace

TEST(CSV, SplitsCells) {
    // A line break inside quotes comes out as "\r\n". A doubled quotation mark counts as one
    // inside quotes but stays double outside them. Text right after a closing mark keeps the cell
    // open, so the comma in the fourth case does not split. An empty line is a row without cells.
    const struct {
        const char* text;
        List<List<string>> rows;
    } cases[] = {
        {"id,name\r\n1,\"a,b\"\n", {{"id", "name"}, {"1", "a,b"}}},
        {"\"two\nlines\",x", {{"two\r\nlines", "x"}}},
        {"\"ab\"\"c\",ab\"\"c", {{"ab\"c", "ab\"\"c"}}},
        {"\"ab\"x,y", {{"abx,y\r\n"}}},
        {"a,\n\nb", {{"a", ""}, {}, {"b"}}},
    };
    for (auto& [text, rows] : cases) EXPECT_EQ(CsvParser::Parse(text), rows) << text;
}

TEST(CSV, ReadsHeadersNotesAndTypes) {
    HeardLog log;
    auto csv =
        New<CSV>("Fish", "\xEF\xBB\xBFid,,name,#note\n#key,what\n!text,text\n1,carp,big\n,left out\n2,pike\n1,bass\n#again\n");
    EXPECT_EQ(log.Count("BOM"), 1);
    EXPECT_EQ(log.Count("Fish表里有数据重复，重复值为1"), 1);
    EXPECT_EQ(csv->Headers(), (List<string>{"id", "name", "#note"}));
    EXPECT_EQ(*csv->Comments(), (List<string>{"key", "what"}));
    // The row of types has two cells, so this third header has none of its own and counts as
    // "string".
    EXPECT_EQ(csv->HeaderTypeData().Get("#note"), "string");
    // carp, pike and bass: the row without a key and the one starting with "#" do not count, while
    // both rows of key 1 do.
    EXPECT_EQ(csv->Count(), 3);
    EXPECT_EQ(csv->GetValueByLineAndRow(1, "name"), "bass");    // the last one of a key
    EXPECT_EQ(csv->GetValueByLineAndRow("2", "#note"), "");
    EXPECT_EQ(New<CSV>("One", "id\n1\n")->Count(), 0);
    EXPECT_EQ(log.Count("CSV文件必须包含至少两列"), 1);
}

TEST(CSV, SaysWhereAQuotationMarkIsMissing) {
    HeardLog log;
    // The open quotation mark swallows pike and bass into the cell of row 1, which leaves one row.
    EXPECT_EQ(New<CSV>("Fish", "id,name\n1,\"carp\n2,pike\n3,bass\n")->Count(), 1);
    EXPECT_EQ(log.Count("Fish里“1”这一行少了一个引号"), 1);
    EXPECT_EQ(New<CSV>("Bird", "id,name\n1,\"a\nb\n\"\n")->Count(), 1);    // a cell of several lines
    EXPECT_EQ(log.Count("引号"), 1);
}

TEST(CSV, CellsNeverFail) {
    auto csv = New<CSV>("T", "id,a,b,c\n1, +7 ,TRUE,Sour\n2,1.5,yes,5\n3,99999999999,1,Bitter\n");
    // "1.5" and a number too large for an int give 0 as int but still read as float. "yes" is
    // false here, although ConfigUtil::ToBool takes it for true. "Bitter" is neither a member nor
    // a number and ends as 0, which is Plain.
    const struct {
        int number;
        float decimal;
        bool flag;
        Taste taste;
    } wanted[] = {{7, 7, true, Taste::Sour}, {0, 1.5f, false, Taste::Sour}, {0, 99999999999.0f, true, Taste::Plain}};
    CSVLine line;
    for (int i = 0; i < 3; ++i) {
        line.SetData(csv->GetDataByLine(i));
        EXPECT_EQ(line.GetInt("a"), wanted[i].number);
        EXPECT_FLOAT_EQ(line.GetFloat("a"), wanted[i].decimal);
        EXPECT_EQ(line.GetBool("b"), wanted[i].flag);
        EXPECT_EQ(line.GetStringEnum<Taste>("c"), wanted[i].taste);
        EXPECT_EQ(line.GetString("missing"), "");
    }
}

TEST(DesignTable, KeepsWhatIsSound) {
    Write("Id,Price\nsoup,4\nsoup,5\nbad,-1\n7,9\n");
    HeardLog log{"重复值为soup"};
    auto dishes = New<DishCfg>();
    EXPECT_EQ(dishes->GetData("soup")->Price, 4);    // the first one of a key
    // Rows are numbered from 3, so the first soup is 3 and the second 4.
    EXPECT_EQ(log.Count("Dish文件键值重复:soup 行: 4 ====> 3"), 1);
    EXPECT_EQ(log.Count("a dish costs something"), 1);
    EXPECT_EQ(dishes->GetData(7)->Price, 9);
    // soup and 7 remain; the second soup and the row that threw are left out.
    EXPECT_EQ(dishes->ConfigList().Count(), 2);
    EXPECT_FALSE(dishes->HasData("bad"));
    EXPECT_NE(dishes->GetData("bad"), dishes->GetData("bad"));    // an empty row each time

    // A copy, because the reload clears the list that ConfigList refers to.
    const auto old = dishes->ConfigList();
    Write("Id,Price\nstew,8\n");
    dishes->Reload();
    EXPECT_EQ(dishes->ConfigList()[0]->Id, "stew");
    EXPECT_EQ(old.Count(), 2);
    EXPECT_EQ(dishes->loads, 2);
    // LoadFile empties the table before it looks for the text, so stew is gone afterwards and
    // gives an empty row.
    dishes->LoadFile("Config/Nowhere");
    EXPECT_EQ(log.Count("csv文件不存在：Config/Nowhere"), 1);
    EXPECT_EQ(dishes->GetData("stew")->Price, 0);
}

TEST(ConfigUtil, Notations) {
    EXPECT_EQ(ConfigUtil::Parser2List("a;{b;c};;d"), (List<string>{"a", "{b;c}", "d"}));
    EXPECT_EQ(ConfigUtil::Parser2List("a;{b;{c;d};e}"), (List<string>{"a", "{b;{c;d};e}"}));
    EXPECT_EQ(ConfigUtil::Parser2IntList("3;x;4"), (List<int>{3, 0, 4}));
    EXPECT_EQ(ConfigUtil::Parser2EnumList<Taste>("Sweet;5;?"), (List<Taste>{Taste::Sweet, Taste::Sour, Taste::Plain}));
    // Empty values stay here, since a value is known by its place; lists parted by ";" drop them.
    EXPECT_EQ(ConfigUtil::ParserValueList("#5"), (List<string>{"", "5"}));
    EXPECT_TRUE(ConfigUtil::ParserValueList("").IsEmpty());
    EXPECT_EQ(ConfigUtil::ParserSubValueList("").Count(), 1);
    EXPECT_EQ(ConfigUtil::Parser2Vector3("2"), Vector3(0));
    EXPECT_EQ(ConfigUtil::Parser2Vector3("2#3"), Vector3(2, 3, 0));
    EXPECT_EQ(ConfigUtil::ParserToColor("F00"), Color(1, 0, 0));
    HeardLog log;
    EXPECT_EQ(ConfigUtil::ParserToColor("ZZZ"), Color());
    // The digits are doubled before parsing, so the message shows the long form with its "#".
    EXPECT_EQ(log.Count("无法解析颜色字符串: #"), 1);
}
