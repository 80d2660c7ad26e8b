namespace Client;

/// Fills a square with meshes that slide and blink, for test scenes: how many can a machine draw?
public sealed class ArrayDrawer : Component
{
    public int _columns = 10;
    public float _interval = 1, _cellSize = 0.1f;
    public Color _color1 = new(0, 1, 0), _color2 = new(1, 0, 0);
    public float _slideSpeed = 1, _blinkSpeed = 1;
    public Mesh _mesh;
    public Material _material;

    readonly PropertyBlock values = new();

    public override void OnFrame()
    {
        float slide = MathF.Sin(_slideSpeed * (float)Time.Game), blink = (MathF.Cos(_blinkSpeed * (float)Time.Game) + 1) / 2;
        var origin = transform.Position + new Vector3(slide - _columns / 2f, -_columns / 2f, 0) * _interval;
        var shape = Matrix4x4.CreateScale(_cellSize) * Matrix4x4.CreateFromQuaternion(transform.Rotation);
        for (var x = 0; x <= _columns; x++)
            for (var y = 0; y <= _columns; y++)
            {
                values.SetColor("_EmissionColor", _color1 * (blink * x / _columns) + _color2 * (blink * y / _columns));
                World.Current.Part<Drawing>().DrawMesh(_mesh, shape * Matrix4x4.CreateTranslation(origin + new Vector3(x, y, 0) * _interval), _material, values, gameObject.Layer);
            }
    }
}

/// Lets a test scene start the way a host application does.
public sealed class CombineTest : Component
{
    public void OnStart()
    {
        LorqRpgConnect.ROOM_TYPE = 65;
        LorqRpgConnect.Prepare();
    }
}
