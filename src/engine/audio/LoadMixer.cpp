/*
 * Builds a mixer from its JSON text. MixerReader collects groups, then parameters and snapshots,
 * and Finish puts the result into the content once everything has been read. Parameters and
 * snapshots look groups up by name, so the groups must come first. Errors gain the name of the
 * entry on their way through In, and that of the file in Load.
 */
#include "engine/audio/AudioMixer.h"

#include "engine/content/Content.h"
#include "engine/files/ContentError.h"
#include "engine/files/Json.h"
#include "engine/scene/Class.h"

namespace
{
void ReadMix(const Json& json, Mix& mix)
{
    TypeFor(TypeTag<Mix>()).Read(&mix, {json});
}

/// Whatever goes wrong inside is said to be there.
template <class Work>
void In(const std::string& name, const Work& work)
{
    // A lookup of an unknown name throws out_of_range. It becomes a ContentError here, so that
    // Load can add the file to it as to the others.
    try
    {
        work();
    }
    catch (const std::out_of_range& error)
    {
        throw ContentError(error.what()).InField(name);
    }
    catch (ContentError& error)
    {
        throw error.InField(name);
    }
}
} // namespace

class MixerReader
{
public:
    void ReadGroup(const std::string& name, Json json)
    {
        // The group joins the mixer last, so "into" can find neither itself nor a later one. A
        // circle would keep GetMix calling itself without end.
        AudioMixerGroup& group = *new AudioMixerGroup;
        group.name = name;
        group.mixer = mixer;
        // The index is the group's place in mixer.groups and also in mixes, here and in each
        // snapshot. All of them have to grow in step.
        group.index = static_cast<int>(mixer.groups.size());
        if (json.contains("into")) // one that stands above, so that there are no circles
            group.into = mixer.GetGroup(json["into"]);
        // Not a field of Mix, so it goes before the rest is read as one. The parameter is a copy,
        // and the parsed file stays whole.
        json.erase("into");
        ReadMix(json, mixes.emplace_back());
        mixer.groups.push_back(group);
    }

    void ReadParameter(const std::string& name, const Json& place)
    {
        static const std::map<std::string, float Mix::*> members = {
            {"level", &Mix::level}, {"treble", &Mix::treble}, {"pitch", &Mix::pitch}};
        // The first entry names the group, the second the field: ["ingame", "pitch"] lets SetFloat
        // write to the pitch of "ingame".
        mixer.parameters[name] = {mixer.GetGroup(place.at(0)), members.at(place.at(1))};
    }

    void ReadSnapshot(const std::string& name, const Json& changes)
    {
        AudioMixerSnapshot& snapshot = *new AudioMixerSnapshot;
        snapshot.name = name;
        snapshot.mixer = mixer;
        // Begins with the groups' own mixes, so a snapshot need only name what differs: "deaf"
        // changes "world" and leaves "ingame" as it was.
        snapshot.mixes = mixes;
        for (const auto& [group, mix] : changes.items())
            ReadMix(mix, snapshot.mixes.at(mixer.GetGroup(group).index));
        mixer.snapshots.push_back(snapshot);
        // The first snapshot read is the one the mixer begins with.
        if (!mixer.to)
            mixer.to = snapshot;
    }

    AudioMixer& Finish(const std::string& contentPath)
    {
        // GetSnapshotMix follows "to" without asking whether there is one.
        if (!mixer.to)
            throw ContentError("a mixer needs a snapshot to begin with");
        Content::Add(contentPath, mixer);
        for (const Ref<AudioMixerGroup>& group : mixer.groups)
            Content::Add(contentPath + "/" + group->name, *group);
        for (const Ref<AudioMixerSnapshot>& snapshot : mixer.snapshots)
            Content::Add(contentPath + "/" + snapshot->name, *snapshot);
        return mixer;
    }

private:
    AudioMixer& mixer = *new AudioMixer;
    std::vector<Mix> mixes;
};

AudioMixer& AudioMixer::Load(const std::string& json, const std::string& file, const std::string& contentPath)
try
{
    const Json all = ParseJson(json);
    MixerReader reader;
    const auto readAll = [&](const char* part, auto read) {
        // A part may be missing; without snapshots, however, Finish refuses the mixer.
        if (all.contains(part))
            for (const auto& entry : all[part].items())
                In(entry.key(), [&] { (reader.*read)(entry.key(), entry.value()); });
    };
    readAll("groups", &MixerReader::ReadGroup);
    readAll("parameters", &MixerReader::ReadParameter);
    readAll("snapshots", &MixerReader::ReadSnapshot);
    return reader.Finish(contentPath);
}
catch (const Json::exception& error)
{
    throw ContentError(error.what()).InFile(file);
}
catch (ContentError& error)
{
    throw error.InFile(file);
}
