namespace Engine;

/// Who comes before whom within a phase of the frame. Lower comes first; most things stand at 0.
public static class Places
{
    public const int
        DispatchCentres = -200,     // messages first, so that a frame acts on what has arrived
        BattleManagers = -100,
        Timers = -50,               // late in the frame: timers before who reacts to them
        Ordinary = 0,
        CameraFollow = 100,         // late: the camera goes where things have come to,
        CameraShake = 110,          // then it shakes
        PictureFollow = 150,        // what stands over things on the screen
        PanelOrder = 200;           // last: panels are sorted after all who open one
}
