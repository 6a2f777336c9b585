/*
 * Gives static access to single axes of an entity's position, rotation and scale, and declares
 * helpers for whole entities. The accessors are generated by two macros, which are undefined again
 * after use so that they don't leak into files that include this one.
 */
#pragma once

struct ScrollView;

// The setter reads the whole vector, changes one axis and writes all of it back, so the other two
// keep their values. The read and write expressions must use the names it and all, which the macro
// declares.
#define ONE_AXIS(Name, read, write, axis)                                                                                        \
    static void Set##Name(const Ref<Entity>& it, float value) {                                                                  \
        Vector3 all = read;                                                                                                      \
        all.axis = value;                                                                                                        \
        write;                                                                                                                   \
    }                                                                                                                            \
    static float Get##Name(const Ref<Entity>& it) { return (read).axis; }
#define EACH_AXIS(Name, read, write)                                                                                             \
    ONE_AXIS(Name##X, read, write, x) ONE_AXIS(Name##Y, read, write, y) ONE_AXIS(Name##Z, read, write, z)
/// One number of a place, a turn or a size: TransformExtension::SetLocalX(entity, 5).
struct TransformExtension {
    // The empty name gives SetX and GetX. World values go through methods and local ones through
    // fields, which is why the write is passed as a whole expression.
    EACH_AXIS(, it->Position(), it->Position(all))
    EACH_AXIS(Local, it->localPosition, it->localPosition = all)
    EACH_AXIS(Angle, it->Rotation(), it->Rotation(all))
    EACH_AXIS(LocalAngle, it->localRotation, it->localRotation = all)
    EACH_AXIS(LocalScale, it->localScale, it->localScale = all)
};
#undef EACH_AXIS
#undef ONE_AXIS

struct TransformEx {
    static string DebugTransform(const Ref<Entity>& object);    // "a/b/c/"
    // Direct children only, not those further down.
    static List<Ref<Entity>> GetAllChilds(const Ref<Entity>& parent) { return parent->Children(); }
    static void ResetAll(const Ref<Entity>& object);
    static void ResetRotateScale(const Ref<Entity>& object);
    static void ClearChildren(const Ref<Entity>& parent);    // they are gone from it at once
    /// Below the parent, at the place of followTrans or else at the parent's.
    static void SetLocalParent(const Ref<Entity>& object, const Ref<Entity>& parent, const Ref<Entity>& followTrans);
    static void InitPos(const Ref<ScrollView>& scrollRect);
};
