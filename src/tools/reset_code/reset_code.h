#pragma once
// Writes code that puts objects back into the state of a sample. For developers: play a match to the moment from which
// others shall start, and call `XReseter::toDoIt(match)`.
//
// Every record gets a function `void reset(Record&)` in a file of its own. Recorded are numbers, positions, rotations and
// watched values; other fields only where a mark says what becomes of them.
#include <stdexcept>

#include "core/log.h"
#include "core/ordered_map.h"
#include "core/text_template.h"
#include "serialization/fields.h"

struct GameMatch;

/// What becomes of a field.
enum class XResetType {
    NoReset,                                           ///< stays as it is
    DoReset,                                           ///< its record has a function of its own
    Null, Clear,                                       ///< loses what it points to; loses its items
    Children_Array, Children_List,                     ///< its items have a function of their own
    Function,                                          ///< `void reset_FIELD(Record&)`, written by hand, sees to it
};

struct XReseter {
    enum class TFieldType { Null, Value, Clear, Children_Array, Children_List, DoReset, Property, Function, BaseType };
    struct TFieldInfo {
        std::string field_name, field_type, field_fullType, field_value;       ///< the full one is as code has to write it
        TFieldType reset_type = TFieldType::Null;
    };
    struct TClassInfo {
        std::string type_name, type_fullName;
        std::vector<TFieldInfo> fields;
    };
    /// By record and field: "MatchOffside.mOffsideDatas".
    using Marks = OrderedMap<std::string, XResetType>;
    static Marks marks;

    /// Writes the files of everything in a match, or of one record and all that hangs from it, and replaces older ones.
    /// Throws for a mark that does not suit its field in the sample, before anything is written.
    static void toDoIt(const GameMatch& target);
    template <class T> static void toDoIt(const T& target) {
        retMap.clear();
        parse_class(&target, T::fieldList());
        output();
    }

    /// The classes of the last run, each with the first sample that was met.
    static inline OrderedMap<const Record*, TClassInfo> retMap;
    static void parse_class(const void* target, const Record& type);
    static std::string parse(const TClassInfo& info, XTemplate text);
    static void output();

    /// Words a difference between a match and its replay; `index` is -1 outside lists.
    template <class A, class B>
    static void log(std::string_view type, std::string_view field, const A& normal, const B& replay, int index) {
        if (index == -1) writeLog(LogType::Error, formatText("检测到{0}.{1}值不相同 {2}-{3}", type, field, normal, replay));
        else writeLog(LogType::Error, formatText("检测到index:{4} 的 {0}.{1}值不相同 {2}-{3}", type, field, normal, replay, index));
    }

  private:
    static std::optional<TFieldInfo> parse_field(const Record& owner, const Field& field, const void* target);
};

/// Lets the objects of a match compare themselves with those of its replay, which come in the same order:
/// `void check(const T& other, int index) const`.
template <class T> class XReseterChecker {
  public:
    void enqueue_normal(T data) { normalQueue.push_back(std::move(data)); }
    void enqueue_replay(const T& data) {
        if (normalQueue.empty()) throw std::out_of_range("the replay has more objects than the match");
        const T normal = std::move(normalQueue.front());
        normalQueue.pop_front();
        normal.check(data, -1);
    }

  private:
    std::deque<T> normalQueue;
};
