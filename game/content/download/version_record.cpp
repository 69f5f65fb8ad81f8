/*
 * Turns JSON text into groups of paths with their MD5 and back again. Parsing goes through Reader,
 * which fills the record while the text is read; parse drops that record if reading stops early.
 * Lookups answer with something empty for what isn't listed, so callers needn't ask first whether
 * a group exists.
 */
#include "game/content/download/version_record.h"

#include <vector>

#include "engine/base/json.h"
#include "game/content/res_util.h"

// Hands on each text of a JSON tree with the two names above it, without building the tree: ten thousand
// files are read at every start.
class VersionRecord::Reader : public nlohmann::json_sax<Json> {
public:
    explicit Reader(VersionRecord& record) : record_(record) {}

    bool start_object(std::size_t) override {
        // Creates the group even if no file follows, so that hasGroup also finds an empty one.
        if (!names_.empty()) record_.groups_[names_.back()];
        return enter();
    }
    bool key(std::string& name) override {
        // Each open level has one slot in names_, and the next key overwrites it. Inside
        // {"Config": {"a.json": "x"}} the slots are "Config" and "a.json".
        names_.back() = std::move(name);
        return true;
    }
    bool string(std::string& md5) override {
        // No level is open, so the whole text is a bare value and no object; false ends the parse.
        if (names_.empty()) return false;
        if (!ResUtil::IsContentPath(names_.back())) return true;
        // The name one level up is the group; with a single level open there is none, and the file
        // goes under noGroup.
        Group& group = record_.groups_[names_.size() < 2 ? std::string(noGroup) : names_[names_.size() - 2]];
        // The hint at the end makes insertion cheap when paths come sorted; a path listed twice
        // keeps its last MD5.
        group.insert_or_assign(group.end(), names_.back(), std::move(md5));
        return true;
    }
    bool end_object() override { return leave(); }
    bool start_array(std::size_t) override { return !names_.empty() && enter(); }
    bool end_array() override { return leave(); }

    bool null() override { return !names_.empty(); }
    bool boolean(bool) override { return !names_.empty(); }
    bool number_integer(std::int64_t) override { return !names_.empty(); }
    bool number_unsigned(std::uint64_t) override { return !names_.empty(); }
    bool number_float(double, const std::string&) override { return !names_.empty(); }
    bool binary(Json::binary_t&) override { return !names_.empty(); }
    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception&) override {
        return false;
    }

private:
    static constexpr std::size_t deepest = 16;

    // Sixteen nested levels pass; the seventeenth returns false, and parse then yields none.
    bool enter() { return names_.emplace_back(), names_.size() <= deepest; }
    bool leave() { return names_.pop_back(), true; }

    VersionRecord& record_;
    std::vector<std::string> names_;  // of the members that lead here
};

std::optional<VersionRecord> VersionRecord::parse(std::string_view json) {
    VersionRecord record;
    Reader reader(record);
    if (!Json::sax_parse(json, &reader)) return {};
    return record;
}

// A missing, unreadable or broken file gives an empty record, against which no file counts as
// current.
VersionRecord VersionRecord::load(const Files::Path& file) {
    if (!Files::exists(file)) return {};
    const auto text = Files::read(file);
    return text ? parse(*text).value_or(VersionRecord()) : VersionRecord();
}

bool VersionRecord::save(const Files::Path& file) const {
    // Files without a group become top-level members, beside the groups; the loop therefore skips
    // noGroup.
    nlohmann::json json = files(noGroup);
    for (const auto& [name, group] : groups_)
        if (name != noGroup) json[name] = group;
    // Invalid UTF-8 is replaced, as dump would otherwise throw.
    return Files::write(file, json.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace));
}

const VersionRecord::Group& VersionRecord::files(std::string_view group) const {
    // The result is a reference, so the empty group has to outlive the call.
    static const Group none;
    const auto found = groups_.find(group);
    return found == groups_.end() ? none : found->second;
}

std::string VersionRecord::md5(std::string_view group, std::string_view filePath) const {
    const Group& listed = files(group);
    const auto found = listed.find(filePath);
    return found == listed.end() ? "" : found->second;
}

bool VersionRecord::isSameMd5(std::string_view group, std::string_view filePath,
                              std::string_view wanted) const {
    // An unlisted file has an empty MD5 too, and must not match an empty wanted one.
    return !wanted.empty() && md5(group, filePath) == wanted;
}

void VersionRecord::set(std::string_view group, std::string_view filePath, std::string_view md5) {
    groups_[std::string(group)].insert_or_assign(std::string(filePath), std::string(md5));
}

// The group stays even when its last file goes, so hasGroup still finds it.
void VersionRecord::remove(std::string_view group, std::string_view filePath) {
    const auto listed = groups_.find(group);
    if (listed == groups_.end()) return;
    if (const auto file = listed->second.find(filePath); file != listed->second.end())
        listed->second.erase(file);
}

// Files that only this record lists are kept.
void VersionRecord::merge(const VersionRecord& newer) {
    for (const auto& [name, group] : newer.groups_)
        for (const auto& [filePath, md5] : group) set(name, filePath, md5);
}
