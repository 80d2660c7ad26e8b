using System.Runtime.InteropServices;

namespace Engine;

/// Corners that are written anew each frame: bent meshes, and the quads of all effects. Two take turns, so that what rests
/// is drawn once more from the last frame's.
sealed class VertexStream(int turn)
{
    /// Which of the two it is.
    public readonly int Turn = turn;

    MeshVertex[] vertices = new MeshVertex[4096];
    int count, sent, capacity, buffer, quadIndices, quadArray, quadArrayOver, quads;
    Gpu? gpu;

    /// In which its corners are written.
    public long Frame { get; private set; }

    public void Begin(long frame)
    {
        Frame = frame;
        count = sent = 0;
    }

    /// Room for so many corners, valid until the next call.
    public Span<MeshVertex> Take(int length, out int first)
    {
        first = count;
        count += length;
        if (count > vertices.Length) Array.Resize(ref vertices, Math.Max(count, vertices.Length * 2));
        return vertices.AsSpan(first, length);
    }

    /// The last corners that were taken, where fewer were needed.
    public void GiveBack(int length) => count -= length;

    public ReadOnlySpan<MeshVertex> Taken(int first, int length) => vertices.AsSpan(first, length);

    /// Rises with each new buffer. The device may give the number of an old one again, so numbers don't tell them apart.
    public int Buffers { get; private set; }

    /// The buffer that will hold all corners taken so far.
    public int Buffer(Gpu current)
    {
        if (gpu != current) (gpu, buffer, capacity, quadIndices, quadArray, quads) = (current, 0, 0, 0, 0, 0);
        if (capacity < count || buffer == 0)
        {
            if (buffer != 0) current.DeleteBuffer(buffer);
            capacity = vertices.Length;
            buffer = current.CreateBuffer(capacity * MeshVertex.Size);
            Buffers++;
            sent = 0;
        }
        return buffer;
    }

    public void Send(Gpu current)
    {
        var to = Buffer(current);
        if (sent == count) return;
        current.UpdateBuffer(to, sent * MeshVertex.Size, MemoryMarshal.AsBytes(vertices.AsSpan(sent, count - sent)));
        sent = count;
    }

    /// Corners taken in fours, as quads: lower left, upper left, upper right, lower right.
    public Geometry Quads(Gpu current, int firstCorner, int number)
    {
        var over = Buffer(current);
        if (number > quads)
        {
            if (quadIndices != 0) current.DeleteBuffer(quadIndices);
            if (quadArray != 0) current.DeleteVertexArray(quadArray);
            quadArray = 0;
            quads = Math.Max(1024, (int)BitOperations.RoundUpToPowerOf2((uint)number));
            var indices = new int[quads * 6];
            for (var q = 0; q < quads; q++)
            {
                ReadOnlySpan<int> quad = [0, 1, 2, 0, 2, 3];
                for (var i = 0; i < 6; i++) indices[q * 6 + i] = q * 4 + quad[i];
            }
            quadIndices = current.CreateBuffer(MemoryMarshal.AsBytes(indices.AsSpan()), indices: true);
        }
        if (quadArray == 0 || quadArrayOver != Buffers)
        {
            if (quadArray != 0) current.DeleteVertexArray(quadArray);
            quadArray = current.CreateVertexArray(over, quadIndices, MeshVertex.Size, MeshVertex.Inputs);
            quadArrayOver = Buffers;
        }
        return new(quadArray, 0, number * 6, firstCorner);
    }
}
