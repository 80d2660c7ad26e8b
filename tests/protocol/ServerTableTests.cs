namespace Tests;

public class ServerTableTests
{
    /// What the packer takes must not keep the servers from starting.
    [Fact]
    public void The_servers_read_a_table_as_the_client_does()
    {
        var row = Assert.Single(Peers.Tables.Rows(["id\tspeed \tstars\tcost", "# by hand", "#1\t2\t3\t4", "\t\t\t", "1\t\t\"7|7.5||8\"\t0-300|1=5|free"]));
        Assert.Equal((1, 0), (row.Int("id"), row.Number("speed")));
        Assert.Equal([7, 0, 8], row.Ints("stars"));
        Assert.Equal([(0, 300), (1, 5), default], row.Pairs("cost"));
    }
}
