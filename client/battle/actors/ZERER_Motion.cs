namespace Client;

/// Walks a body over the navigation mesh.
public class ZERER_Motion : Component
{
    public void Init(GameObject body, bool isSelf, float moveSpeed, float rotateSpeed) { }
    public void SetSpeed(float speed) { }
    public float GetSpeed() => 0;
    public bool StartMove(Vector3 destination) => false;
    public void StopMove() { }
    public void SetPos(Vector3 position) => transform.Position = position;
    public void SetPos(float x, float z) => SetPos(new Vector3(x, 0, z));
    public void AdjustPos(Vector3 position, float maxRange) { }
    public float GetRemainingDistance() => 0;
    public bool IsPathPending() => false;
    public bool IsRunning() => false;
    public bool HasPath() => false;
    public void SetRotationEnable(bool enable) { }
    public void SetNavEnabled(bool enabled) { }
    public Vector3[] GetNavPath() => [];
}

/// Flies straight to its destination.
public sealed class ZERER_MotionFly : ZERER_Motion;

/// Jumps to where the monsters stand thickest.
public sealed class ZERER_MotionJumpToMonsterCenter : Component
{
    public void StartJump(float maxTime) { }
    public void StopJump() { }
}
