/*
 * Exercises the engine's file layer through real files in the persistent folder: plain writes,
 * preferences, packing, archives, XML and records. The tests share that folder and one in-memory
 * set of preferences, so a test calls Preferences::Reload to drop what is cached and removes files
 * that would disturb a later run. Several tests put a directory, a second process or other threads
 * in the way of a write and then check which text can be read afterwards. The two small record
 * types at the top serve the last test only.
 */
#include "engine/content/Record.h"
#include "engine/files/Archive.h"
#include "engine/files/Base64.h"
#include "engine/files/ContentError.h"
#include "engine/files/Deflate.h"
#include "engine/files/File.h"
#include "engine/files/Folders.h"
#include "engine/files/Preferences.h"
#include "engine/files/Xml.h"
#include "engine/platform/Log.h"

#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <sys/stat.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace
{
std::string InFolder(const std::string& name)
{
    return Folders::GetPersistent() + "/" + name;
}

// The defaults matter: "new" and 7 appear in the texts that RecordsReadWhatFits expects wherever a
// field is absent or has the wrong kind of value.
struct Depot
{
    static void Describe(Class<Depot>& type)
    {
        type.Field("name", &Depot::name);
        type.Field("crates", &Depot::crates);
    }
    std::string name = "new";
    std::vector<int> crates{7};
};

// The order of the Field calls is the order of the printed text, so version comes out before
// depots even if the JSON that was read had them the other way round.
struct Plan
{
    static void Describe(Class<Plan>& type)
    {
        type.Field("version", &Plan::version);
        type.Field("depots", &Plan::depots);
    }
    int version = 1;
    std::vector<Depot> depots;
};
} // namespace

TEST(Files, AWriteThatFailsLeavesTheOldFile)
{
    // Nothing here creates the saves folder, so the first write also needs WriteFile to make the
    // folders that its path names.
    const std::string path = InFolder("saves/autosave.txt");
    WriteFile(path, "first");
    // ReadText drops the mark at the front, which is why the next line expects the bare word.
    WriteFile(path, std::string(byteOrderMark) + "second");
    EXPECT_EQ(ReadText(path), "second");
    std::filesystem::create_directory(path + ".new"); // nothing can be written beside it now
    EXPECT_THROW(WriteFile(path, "third"), std::exception);
    EXPECT_EQ(ReadText(path), "second");
    // Reading reports both a missing file and a folder as ContentError, while the failed write
    // above may throw any standard exception.
    EXPECT_THROW(ReadFile(InFolder("missing")), ContentError);
    EXPECT_THROW(ReadFile(Folders::GetPersistent()), ContentError) << "a folder";
}

TEST(Files, WhatIsSetAsideStaysThere)
{
    const std::string path = InFolder("notes.txt");
    // Both rounds use the same path. The second SetAside finds ".damaged" taken and has to choose
    // ".damaged-2", or the older and longer progress would be lost.
    for (const char* const text : {"a year's progress", "a day's progress"})
    {
        WriteFile(path, text);
        SetAside(path);
    }
    EXPECT_EQ(ReadFile(path + ".damaged"), "a year's progress");
    EXPECT_EQ(ReadFile(path + ".damaged-2"), "a day's progress");
    // Copies left here would shift the numbering when the test runs again in the same folder.
    for (const char* const ending : {".damaged", ".damaged-2"})
        std::filesystem::remove(path + ending);
}

TEST(Files, ANameAloneIsAFileInTheCurrentFolder)
{
    // A bare name has no parent folder to create. The current folder belongs to the whole process,
    // so it is put back before the file is looked up by its full path.
    const std::filesystem::path before = std::filesystem::current_path();
    std::filesystem::create_directories(Folders::GetPersistent());
    std::filesystem::current_path(Folders::GetPersistent());
    WriteFile("name.txt", "here");
    std::filesystem::current_path(before);
    EXPECT_EQ(ReadFile(InFolder("name.txt")), "here");
}

TEST(Files, PreferencesOutliveTheProgram)
{
    Preferences::SetInt("killNumber", -3);
    Preferences::SetFloat("lastDay", 7);
    Preferences::SetText("nickName", "\"Ö\"\n");
    Preferences::SetInt("gone", 1);
    Preferences::Delete("gone");
    // Each save may overtake the one before. Only the last value, 199, may be found in the end.
    for (int i = 0; i < 200; ++i)
    {
        Preferences::SetInt("playerLevel", i);
        Preferences::Save();
    }
    // This value is never saved, so Reload has to discard it and bring back 199 from the file.
    Preferences::SetInt("playerLevel", 1000);
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("playerLevel"), 199);
    EXPECT_EQ(Preferences::GetInt("killNumber"), -3);
    EXPECT_EQ(Preferences::GetFloat("lastDay"), 7);
    EXPECT_EQ(Preferences::GetText("nickName"), "\"Ö\"\n");
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_EQ(Preferences::GetText("killNumber", "none"), "none") << "another kind of value";

    // After Reload the next Get reads the file anew. That lets the cut-off text written below
    // reach GetInt, which answers with the fallback 5, logs one error and leaves the broken file
    // under another name.
    Preferences::Reload();
    WriteFile(InFolder("preferences.json"), "{\"killNumber\":");
    LogRecorder log;
    EXPECT_EQ(Preferences::GetInt("killNumber", 5), 5);
    EXPECT_EQ(log.Count(LogKind::Error), 1);
    EXPECT_TRUE(std::filesystem::exists(InFolder("preferences.json.damaged")));
}

/// Somebody starts a second game while the first one is still open.
TEST(Files, TwoGamesKeepEachOthersPreferences)
{
    const std::string file = InFolder("preferences.json");
    // Forgets the cached values, so that GetInt below loads the text written here and this game
    // knows coins as 1.
    Preferences::Reload();
    WriteFile(file, R"({ "coins": 1, "volume": 3, "old": 1 })");
    EXPECT_EQ(Preferences::GetInt("coins"), 1);
    // From here the file and the cached copy differ. Save may carry over only what this game
    // changed, volume and the removal of old. Writing the whole cached copy would reset coins to 1
    // and lose won.
    WriteFile(file, R"({ "coins": 5, "volume": 3, "old": 1, "won": 1 })"); // by the other one
    Preferences::SetInt("volume", 4);
    Preferences::Delete("old");
    Preferences::Save();
    EXPECT_EQ(Preferences::GetInt("coins"), 5);
    Preferences::Reload();
    EXPECT_EQ(ReadFile(file), R"({"coins":5,"volume":4,"won":1})");
}

/// Both fight at the same time, each in a program of its own.
TEST(Files, TwoGamesAddToTheSamePreference)
{
    Preferences::SetInt("kills", 7);
    Preferences::Save();
    Preferences::Reload(); // no thread may be at work when the program is doubled
    // fork returns 0 in the child and the child's number in the parent, so both run the loop below
    // and other tells them apart.
    const pid_t other = fork();
    for (int i = 0; i < 50; ++i)
    {
        Preferences::Add("kills", 1);
        // Fifty steps from 0 would give only 50, and from 100 they would give 150. The expected
        // 120 therefore needs 100 as the start of a missing value and 120 as its ceiling.
        Preferences::Add(other ? "here" : "there", 1, 100, 120);
        Preferences::Save();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // Both processes pass here, so the child's last save has to be in the file before it leaves.
    // _exit then ends the child without running the remaining tests or any static destructors.
    Preferences::Reload();
    if (!other)
        _exit(0);
    // The parent reads its values only after the child has ended, and the first Get after Reload
    // goes to the file. So 7 + 50 + 50 = 107 is complete by then.
    waitpid(other, nullptr, 0);
    EXPECT_EQ(Preferences::GetInt("kills"), 107);
    EXPECT_EQ(Preferences::GetInt("here"), 120);
    EXPECT_EQ(Preferences::GetInt("there"), 120);
}

TEST(Files, WritersOfOneFileNeverMixTheirTexts)
{
    const std::string path = InFolder("shared.txt");
    // The two lengths differ so that a short text written over a long one would show as a tail of
    // the other letter.
    const auto write = [&](char letter) {
        for (int i = 0; i < 100; ++i)
            WriteFile(path, std::string(letter == 'a' ? 9000 : 20000, letter));
    };
    // The file has to exist before the reader starts, as ReadFile throws when it is missing and an
    // exception that leaves a thread ends the program.
    WriteFile(path, "a");
    std::atomic<bool> isOver = false;
    std::jthread reader([&] {
        while (!isOver)
        {
            const std::string text = ReadFile(path);
            // at(0) throws on an empty text, so the reader may not even catch the file between
            // being emptied and being filled.
            EXPECT_EQ(text.find_first_not_of(text.at(0)), std::string::npos);
        }
    });
    {
        // The inner scope joins both writers at its end, so isOver is set only once they are done.
        // The reader is joined when the test returns.
        const std::jthread first(write, 'a'), second(write, 'b');
    }
    isOver = true;
}

TEST(Files, PreferencesAreWrittenOnceTheDiskHasRoomAgain)
{
    const std::string obstacle = InFolder("preferences.json.new");
    Preferences::SetInt("medals", 1);
    Preferences::Reload();
    // The directory takes the name under which the new text is first written, so the save below
    // has to fail.
    std::filesystem::create_directory(obstacle);
    LogRecorder log;
    Preferences::SetInt("medals", 2);
    Preferences::Save();
    // The failure is reported some time after Save returns. The loop waits for the logged error,
    // for 1000 rounds of 5 ms or about five seconds.
    for (int i = 0; i < 1000 && log.Count(LogKind::Error) == 0; ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    std::filesystem::remove(obstacle);
    // Nothing was set since the failure, so the change must still count as unsaved for this call
    // to write the 2.
    Preferences::Save();
    Preferences::Reload();
    EXPECT_EQ(Preferences::GetInt("medals"), 2);
}

TEST(Files, NobodyWaitsForAPipe)
{
    const std::string path = InFolder("pipe");
    // Nobody opens the other end. An ordinary open for reading would block until a writer came, so
    // ReadFile has to return an empty text at once.
    ASSERT_EQ(mkfifo(path.c_str(), 0600), 0);
    EXPECT_EQ(ReadFile(path), "");
    std::filesystem::remove(path);
}

TEST(Files, PackedBytesComeBackAndDamageIsRefused)
{
    std::string bytes;
    // The product is unsigned and wraps from i = 65536 on, which is well defined. The cast keeps
    // the low eight bits, for example 100 * 100 >> 8 = 39.
    for (unsigned i = 0; i < 100000; ++i)
        bytes += static_cast<char>(i * i >> 8);
    // The size is also the limit given to Inflate, so a result that just reaches its limit has to
    // pass, even when both are 0.
    for (const std::size_t size : {0, 1, 2, 3, 100000})
    {
        const std::string part = bytes.substr(0, size), packed = Deflate(part, Packing::Gzip);
        EXPECT_EQ(Inflate(DecodeBase64(EncodeBase64(packed)), Packing::Gzip, size), part);
    }
    // Ten bytes are three groups of three and one byte over, which gives sixteen characters, the
    // last two of them padding.
    EXPECT_EQ(EncodeBase64("Many hands"), "TWFueSBoYW5kcw==");
    EXPECT_EQ(DecodeBase64(" TWFu\r\neSBo YW5kcw==\n"), "Many hands");
    // In turn: a length that is no multiple of four, a character outside the alphabet, padding
    // before data, data after padding, too much padding and bytes beyond ASCII.
    for (const char* wrong : {"TWF", "TW-u", "TW=u", "TW==TWFu", "T===", "\xC3\x96"})
        EXPECT_THROW(DecodeBase64(wrong), ContentError) << wrong;

    const std::string packed = Deflate(bytes, Packing::Gzip);
    EXPECT_THROW(Inflate(packed, Packing::Gzip, bytes.size() - 1), ContentError) << "more than the limit";
    // A gzip stream ends with a checksum and a length. Without the last byte the data is whole but
    // its trailer is not, and that has to be refused too.
    EXPECT_THROW(Inflate(packed.substr(0, packed.size() - 1), Packing::Gzip, 1 << 20), ContentError);
    EXPECT_THROW(Inflate("not packed at all", Packing::Gzip, 1 << 20), ContentError);
}

TEST(Files, ArchivesKeepToTheirFolderAndTheirLimit)
{
    // The contents add up to 2 + 0 + 5000 = 5002 bytes. The limit counts these and not the names,
    // so 5002 passes and 5001 fails.
    const ArchiveFiles files{
        {"bundle.json", "{}"}, {"sounds/empty.ogg", ""}, {"textures/Ö.png", std::string(5000, 'x')}};
    const std::string archive = PackArchive(files);
    EXPECT_EQ(UnpackArchive(archive, 5002), files);
    EXPECT_THROW(UnpackArchive(archive, 5001), ContentError);
    // One byte is far below the limit of 100, so only the path can be the reason for the refusal.
    for (const char* path : {"../escaped", "/etc/passwd", "a/../../b", "C:\\evil", "a\\b"})
        EXPECT_THROW(UnpackArchive(PackArchive({{path, "x"}}), 100), ContentError) << path;

    // Whatever byte is damaged: an error, or files that are still within the limit.
    for (std::size_t at = 0; at < archive.size(); ++at)
        for (const int bit : {1, 128})
        {
            std::string damaged = archive;
            damaged[at] = static_cast<char>(damaged[at] ^ bit);
            try
            {
                // A ContentError is an accepted outcome. Any other exception leaves the loop and
                // fails the test, and so do more than three files.
                EXPECT_LE(UnpackArchive(damaged, 5002).size(), 3u);
            }
            catch (const ContentError&)
            {
            }
        }
}

TEST(Files, XmlKeepsItsTextInBothEncodings)
{
    for (const XmlEncoding encoding : {XmlEncoding::Utf8, XmlEncoding::Utf16})
    {
        pugi::xml_document document = MakeXml("TamberInput");
        document.document_element().append_child("key").text() = "<单兵 & \"Ö\">";
        const std::string bytes = PrintXml(document, encoding);
        // UTF-16 is written low byte first behind its mark, so '<' follows the mark directly.
        // UTF-8 text starts without a mark.
        EXPECT_EQ(bytes.starts_with("\xFF\xFE<"), encoding == XmlEncoding::Utf16);
        // The search goes byte by byte, which works for UTF-16 as well because no character used
        // here has 0x0A as one of its halves.
        EXPECT_EQ(bytes.find('\n'), std::string::npos);
        const pugi::xml_document read = ParseXml(bytes);
        EXPECT_STREQ(read.document_element().child("key").text().get(), "<单兵 & \"Ö\">");
    }
    EXPECT_THROW(ParseXml("<a><b></a>"), ContentError);
    EXPECT_THROW(ParseXml(""), ContentError);
}

TEST(Files, RecordsReadWhatFits)
{
    struct Case
    {
        const char *json, *read;
    };
    // The first row leaves out fields and swaps their order. The second has unknown names and
    // values of the wrong kind, which are passed over, while an empty list of crates is a value
    // and replaces the default 7.
    for (const Case& row : {
             Case{R"({"depots":[{"name":"A","crates":[1,2]},{}],"version":3})",
                  R"({"version":3,"depots":[{"name":"A","crates":[1,2]},{"name":"new","crates":[7]}]})"},
             Case{R"({"later":1,"version":"x","depots":[{"name":{},"later":[],"crates":[]}]})",
                  R"({"version":1,"depots":[{"name":"new","crates":[]}]})"},
             Case{"{}", R"({"version":1,"depots":[]})"},
         })
        EXPECT_EQ(PrintRecord(ReadRecord<Plan>(row.json)), row.read);
    for (const char* wrong : {"", "[]", "{\"version\":1"})
        EXPECT_THROW(ReadRecord<Plan>(wrong), ContentError) << wrong;
}
