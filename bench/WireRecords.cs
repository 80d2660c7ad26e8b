/*
 * Times fixed-layout records written and read by XConvert against code written by hand for the
 * same records. Run builds the samples, warms up the serializer, and hands pairs of delegates to
 * Compare, which has Measure run each one Records times through Repeat. The read rows work on
 * bytes that XConvert.ToByte made, so the offsets in the Read methods must match its layout. All
 * numbers of more than one byte are little-endian.
 */
using System.Buffers.Binary;
using System.Text;

namespace Bench;

/// What declared records cost over code written by hand for each of them.
sealed class WireRecords : IBench
{
    /// <summary>
    /// Conversions in one measured run of either side; the warm-up does five times as many,
    /// 500,000.
    /// </summary>
    const int Records = 100_000;

    public void Run()
    {
        // cTmp is not set here, yet WriteShot copies it, so the record must bring an array of its
        // own that is not null.
        var shot = new UdpShotReqDef { cMsgType = 5, cPosAndShotPos = 17, cShotID = 12345, usBetValue = 100, uLockedMainId = 7 };
        var login = new UdpLoginReqDef { cMsgType = 1, iUserID = 42, szUserToken = "0123456789", iTableID = 6 };
        // Made once, before anything is timed, so the read rows pay for decoding alone.
        var monster = XConvert.ToByte(new MonsterCreateNoticeDef { sFishType = 3001, iMainID = 7, iX = 1250, iZ = -300, sNowHp = 100, sMaxHp = 100 })!;
        var hit = XConvert.ToByte(new UdpShotDeadFishInfoDef { sFishType = 3001, iFishMainID = 7, iRewardGold = 2000 })!;
        var loginBytes = XConvert.ToByte(login)!;

        // The serializer is shared by all rows: the first must not pay for its being compiled twice.
        for (int i = 0; i < 5; i++, Thread.Sleep(60)) Repeat(() => XConvert.ToByte(shot));

        Measure.Title("Wire records");
        Compare("write a shot", () => WriteShot(shot), () => XConvert.ToByte(shot));
        Compare("write a login, with a text", () => WriteLogin(login), () => XConvert.ToByte(login));
        Compare("read a monster", () => ReadMonster(monster), () => XConvert.ToObject<MonsterCreateNoticeDef>(monster));
        Compare("read a kill, with an array", () => ReadKill(hit), () => XConvert.ToObject<UdpShotDeadFishInfoDef>(hit));
        Compare("read a login, with a text", () => ReadLogin(loginBytes), () => XConvert.ToObject<UdpLoginReqDef>(loginBytes));
    }

    /// <summary>
    /// Both sides go through Repeat and a delegate, so that overhead falls on each alike. The
    /// objects they return are dropped.
    /// </summary>
    static void Compare(string what, Func<object?> plain, Func<object?> ours) => Measure.Compare(what, Records, () => Repeat(plain), () => Repeat(ours));

    static void Repeat(Func<object?> act)
    {
        for (int i = 0; i < Records; i++) act();
    }

    static byte[] WriteShot(UdpShotReqDef r)
    {
        // The three 16-bit numbers end at byte 10, but the next field starts at 12, on a multiple
        // of four. Bytes 10 and 11 are skipped and stay zero, as a new array is zeroed.
        var bytes = new byte[28];
        bytes[0] = r.cMsgType;
        bytes[1] = r.cPosAndShotPos;
        bytes[2] = r.cLockedTarget;
        bytes[3] = r.cShotLevel;
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(4), r.cShotID);
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(6), r.usCheckID);
        BinaryPrimitives.WriteUInt16LittleEndian(bytes.AsSpan(8), r.usLockedSubId);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(12), r.uLockedMainId);
        BinaryPrimitives.WriteUInt32LittleEndian(bytes.AsSpan(16), r.usBetValue);
        // Bytes 20 to 27 are left for it: an array of more than 8 would not fit, and CopyTo would
        // throw.
        r.cTmp.CopyTo(bytes, 20);
        return bytes;
    }

    static byte[] WriteLogin(UdpLoginReqDef r)
    {
        // 4 single bytes, 4 for the user, 20 for the text and 4 for the table make 32.
        var bytes = new byte[32];
        bytes[0] = r.cMsgType;
        bytes[1] = r.cIsRoomCreater;
        bytes[2] = r.cIsUsePropTicket;
        bytes[3] = r.cPropMatchBetNum;
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(4), r.iUserID);
        // The sample's ten characters fill bytes 8 to 17, and the ten after them stay zero, which
        // is where ReadLogin ends the text. A text of more than 20 UTF-8 bytes makes GetBytes
        // throw.
        Encoding.UTF8.GetBytes(r.szUserToken, bytes.AsSpan(8, 20));
        BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(28), r.iTableID);
        return bytes;
    }

    /// <summary>
    /// Reads 36 bytes without gaps: two single ones, a 16-bit number, then eight numbers of 4 bytes
    /// from offset 4 on. A shorter array throws. iX and iZ are read as signed, as the sample's -300
    /// needs.
    /// </summary>
    static MonsterCreateNoticeDef ReadMonster(byte[] bytes) => new()
    {
        cMsgType = bytes[0],
        cTemp = bytes[1],
        sFishType = BinaryPrimitives.ReadUInt16LittleEndian(bytes.AsSpan(2)),
        iGroupID = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(4)),
        iMainID = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(8)),
        iSubID = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(12)),
        iX = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(16)),
        iZ = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(20)),
        sNowHp = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(24)),
        sMaxHp = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(28)),
        iRemainExitFrames = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(32)),
    };

    static UdpShotDeadFishInfoDef ReadKill(byte[] bytes)
    {
        var r = new UdpShotDeadFishInfoDef
        {
            sFishType = BinaryPrimitives.ReadUInt16LittleEndian(bytes),
            cFishSubID = bytes[2],
            cTmp = bytes[3],
            iFishMainID = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(4)),
            iRewardGold = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(8)),
        };
        // Fills the array that the record made for itself, which must have room for 8 bytes.
        bytes.AsSpan(12, 8).CopyTo(r.cTmp2);
        return r;
    }

    static UdpLoginReqDef ReadLogin(byte[] bytes)
    {
        var text = bytes.AsSpan(8, 20);
        // The sample gives 10, so ten bytes are decoded. A text that fills all 20 has no zero and
        // gives -1; then the whole field is the text.
        var end = text.IndexOf((byte)0);
        return new()
        {
            cMsgType = bytes[0],
            cIsRoomCreater = bytes[1],
            cIsUsePropTicket = bytes[2],
            cPropMatchBetNum = bytes[3],
            iUserID = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(4)),
            szUserToken = Encoding.UTF8.GetString(end < 0 ? text : text[..end]),
            iTableID = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(28)),
        };
    }
}
