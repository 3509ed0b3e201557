/*
 * Ties each human bone to the name by which it is written and read. The names stand in a plain
 * list, and a name's index in it is taken as the number of the enum value, so list and enum have
 * to change together.
 */
#include "engine/animation/body/HumanBodyBones.h"

#include "engine/scene/types/EnumType.h"

#include <iterator>

void Describe(Enum<HumanBodyBones>& type)
{
    // The order carries the meaning: index 0 is Hips, 11 is Head. Limbs, shoulders, toes and eyes
    // alternate between left and right, but the fingers come hand by hand, 25 to 39 for the left
    // and 40 to 54 for the right, so a right finger bone is 15 after its left twin. The literals
    // live as long as the program, so the pointers to them stay valid.
    static constexpr const char* names[] = {"Hips",
                                            "LeftUpperLeg",
                                            "RightUpperLeg",
                                            "LeftLowerLeg",
                                            "RightLowerLeg",
                                            "LeftFoot",
                                            "RightFoot",
                                            "Spine",
                                            "Chest",
                                            "UpperChest",
                                            "Neck",
                                            "Head",
                                            "LeftShoulder",
                                            "RightShoulder",
                                            "LeftUpperArm",
                                            "RightUpperArm",
                                            "LeftLowerArm",
                                            "RightLowerArm",
                                            "LeftHand",
                                            "RightHand",
                                            "LeftToes",
                                            "RightToes",
                                            "LeftEye",
                                            "RightEye",
                                            "Jaw",
                                            "LeftThumbProximal",
                                            "LeftThumbIntermediate",
                                            "LeftThumbDistal",
                                            "LeftIndexProximal",
                                            "LeftIndexIntermediate",
                                            "LeftIndexDistal",
                                            "LeftMiddleProximal",
                                            "LeftMiddleIntermediate",
                                            "LeftMiddleDistal",
                                            "LeftRingProximal",
                                            "LeftRingIntermediate",
                                            "LeftRingDistal",
                                            "LeftLittleProximal",
                                            "LeftLittleIntermediate",
                                            "LeftLittleDistal",
                                            "RightThumbProximal",
                                            "RightThumbIntermediate",
                                            "RightThumbDistal",
                                            "RightIndexProximal",
                                            "RightIndexIntermediate",
                                            "RightIndexDistal",
                                            "RightMiddleProximal",
                                            "RightMiddleIntermediate",
                                            "RightMiddleDistal",
                                            "RightRingProximal",
                                            "RightRingIntermediate",
                                            "RightRingDistal",
                                            "RightLittleProximal",
                                            "RightLittleIntermediate",
                                            "RightLittleDistal",
                                            "LastBone"};
    // LastBone is in the list too, hence the 1 added: 56 names for a LastBone of 55. This catches
    // a name too many or too few, but not two that are swapped; these would compile and quietly
    // name the wrong bones.
    static_assert(std::size(names) == static_cast<std::size_t>(HumanBodyBones::LastBone) + 1);
    // The cast holds only while the enum counts up from 0 without gaps. LastBone gets its name
    // here like the real bones, so it can be read by name as well.
    for (std::size_t i = 0; i < std::size(names); ++i)
        type.Value(names[i], static_cast<HumanBodyBones>(i));
}
