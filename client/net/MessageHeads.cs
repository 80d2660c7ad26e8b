using System.Buffers.Binary;

namespace Client;

// Every channel has its head, the first fields of its records, and a packer that knows where the type stands in it.

public class MsgHeadDef
{
    public byte cVersion, cTemp;
    public ushort cMsgType;
    public int iMsgBodyLen;
}

public class GroupMsgHead
{
    public byte cMsgType, cMsgFromType;
    public short iSocketIndex;
    public byte cTableNum;
    [My(3)] public byte[] cTmp = new byte[3];
}

public class UlmoMsgHeadDef
{
    public byte cVersion, cMsgFromType, cFlag, cFlag2;
    public ushort iMsgType;
    public short iSocketIndex;
    public int iUserID;
}

/// Room and bulletin server.
public sealed class DefaultLogicPacker : ILogicDataPack
{
    public void Pack(byte[] pData, int iMsgType) => WideType.Write(pData, 8, 2, iMsgType);
    public int UnPack(byte[] pData) => WideType.Read(pData, 8, 2);
}

/// Battle server: the head is the type.
public sealed class ZERER_GameLogicDataPack : ILogicDataPack
{
    public void Pack(byte[] pData, int iMsgType) => pData[0] = (byte)iMsgType;
    public int UnPack(byte[] pData) => pData[0];
}

public sealed class TeamUpLogicDataPack : ILogicDataPack
{
    public void Pack(byte[] pData, int iMsgType) => pData.AsSpan(0, 8)[0] = (byte)iMsgType;
    public int UnPack(byte[] pData) => pData.AsSpan(0, 8)[0];
}

/// Servers of the shared library.
public sealed class UlmoLogicDataPack : ILogicDataPack
{
    public void Pack(byte[] pData, int iMsgType) => WideType.Write(pData, 12, 4, iMsgType);
    public int UnPack(byte[] pData) => WideType.Read(pData, 12, 4);
}

/// A head that starts with version 3 and holds a 16-bit type. Data shorter than the head is refused.
static class WideType
{
    public static void Write(byte[] data, int head, int at, int type)
    {
        var bytes = data.AsSpan(0, head);
        bytes[0] = DefaultDataPack.MESSAGE_VER;
        BinaryPrimitives.WriteUInt16LittleEndian(bytes[at..], (ushort)type);
    }

    public static int Read(byte[] data, int head, int at) => BinaryPrimitives.ReadUInt16LittleEndian(data.AsSpan(0, head)[at..]);
}
