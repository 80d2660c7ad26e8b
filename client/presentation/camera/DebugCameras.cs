using System.Collections;

namespace Client;

/// Flies a camera by keyboard and mouse. Moves are per frame, not per second.
public sealed class FreeMoveCamera : Component
{
    public float minimumY = .2f, zoomSpeed = 30, keyBoardMoveSpeed = .1f, rotSpeed = .05f, distance = 5;

    Vector2 oldMousePos;
    Vector3 initPos, initRot;

    public override void OnCreate() => (initPos, initRot) = (transform.Position, transform.EulerAngles);
    public override void OnEnable() => (transform.Position, transform.EulerAngles) = (initPos, initRot);

    public override void OnFrame()
    {
        var input = World.Current.Input;
        Move(input);
        if (input.Wheel != 0)
        {
            float step = input.Wheel * zoomSpeed;
            distance -= step;
            transform.Position += transform.Forward * step;
        }
        if (input.PointerHeld(1)) Look(input.PointerPosition - oldMousePos);
        oldMousePos = input.PointerPosition;
    }

    void Move(Input input)
    {
        float s = keyBoardMoveSpeed;
        var own = Vector3.Zero;
        if (input.Held(Key.A) || input.Held(Key.Left)) own.X -= s;
        if (input.Held(Key.D) || input.Held(Key.Right)) own.X += s;
        if (input.Held(Key.W) || input.Held(Key.Up)) own.Z += s;
        if (input.Held(Key.S) || input.Held(Key.Down)) own.Z -= s;
        transform.Position += transform.TransformDirection(own);
        if (input.Held(Key.E)) transform.Position += new Vector3(0, s, 0);
        if (input.Held(Key.Q) && transform.Position.Y - s >= minimumY) transform.Position -= new Vector3(0, s, 0);
    }

    void Look(Vector2 moved) => transform.Rotation =
        Rotations.AngleAxis(moved.X * rotSpeed, Vector3.UnitY) * transform.Rotation * Rotations.AngleAxis(-moved.Y * rotSpeed, Vector3.UnitX);
}

/// Keeps a camera for development panels on top of whatever is the main camera.
public sealed class Debug_CameraMgr : SingletonObject<Debug_CameraMgr>
{
    public Camera uiCamera;

    public override void OnFirstFrame() => StartRoutine(CoFollowMainCamera());

    IEnumerator CoFollowMainCamera()
    {
        while (uiCamera != null)
        {
            uiCamera.kind = Camera.Main is null ? CameraKind.Base : CameraKind.Overlay;
            Camera.Main?.Stack.Add(uiCamera);
            yield return new WaitSeconds(1);
        }
    }
}
