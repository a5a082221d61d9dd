/*
 * Moves a unit along the path that its Flight calculates. SetMoveParameter sets up the flight from
 * the unit's tables, the launch values and the target, and takes the lifetime from it. UpdateMove
 * then advances it in each update that is not paused, and either shows the new place or ends the
 * unit.
 */
using Engine;
using Rules;
using static GlobalDefine;
using static RuleVectors;
using Exact = System.Numerics;

// Movement of units. The server calculates it with the same rules.
public partial class MethodUnit
{
    readonly Flight flight = new();
    Vector3 sourceChaPosition;

    public void SetSpeedScale(float speedScale) => flight.SpeedScale = speedScale;
    public bool IsRotationTrace() => methodUnitModel is { } model && model.shortData[0] != 0;

    void SetMoveParameter(Vector3 ownerPosition, Quaternion ownerRotation, Launch launch)
    {
        // The flight gets a target only if both its position and its rotation are known.
        Stand? target = GetTargetPosition(out var place) && GetTargetQuaternion(out var rotation) ? StandOf(place, rotation) : null;
        flight.Begin((int)methodUnitModel!.methodUnitType, methodUnitModel.shortData, methodUnitModel.floatData, launch, StandOf(ownerPosition, ownerRotation), target);
        methodTotalTime = flight.Life;
    }

    void UpdateMove(float delta)
    {
        if (sourceTransForm == null || methodUnitModel is not { } model) return;
        var caster = sourceCha;
        // The last known position is kept, so a boomerang still has a point to return to after its
        // caster has left.
        if (caster.Lives(out var alive)) sourceChaPosition = alive.transCached.Position;
        if (model.methodUnitType == MethodUnitType.METHODUNITTYPE_BOOMERANG) flight.Move(delta, Exactly(sourceChaPosition), PartOf(caster));
        else flight.Move(delta, Target.Lives(out var target) ? Exactly(target.transCached.Position) : null, PartOf(target));
        // Vanish clears sourceTransForm, which Show needs, so only one of them may run.
        if (flight.IsOver) Vanish();
        else Show();
    }

    void Show()
    {
        sourceTransForm!.SetLocal(Back(flight.Place), Quaternion.FromEuler(flight.Pitch, flight.Yaw, 0f), Vector3.One * methodUnitModel!.scale);
    }

    /// <summary>Returns the position of the body part that the unit aims at, or null if it aims at the character as a whole.</summary>
    Exact.Vector3? PartOf(ClientCha? cha) => cha != null && methodUnitModel!.stringData[0] is { Length: > 0 } name
        && GlobalFunction.FindClientChaChildByName(cha, name, false).Lives(out var part) ? Exactly(part.Position) : null;
}
