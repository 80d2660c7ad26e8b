namespace Client;

/// Base of what the states of a unit's animator do.
public abstract class AnimatorBase : StateBehaviour;

/// A state that the battle knows. Fires the events that the model's makers set for it.
public class AnimatorState : AnimatorBase
{
    public EActorState state;
    public int stateID;
}

public sealed class AnimatorStateAppear : AnimatorState;
public sealed class AnimatorStateDeath : AnimatorState;
public sealed class AnimatorStateExit : AnimatorState;
public sealed class AnimatorStateHurt : AnimatorState;
public sealed class AnimatorStateIdle : AnimatorState;
public sealed class AnimatorStatePerform : AnimatorState;
public sealed class AnimatorStatePerformCamera : AnimatorState;
public sealed class AnimatorStatePerformFinished : AnimatorState;
public sealed class AnimatorStateWeak : AnimatorState;

public sealed class AnimatorStateSkill : AnimatorState
{
    public bool lockTarget;
}
