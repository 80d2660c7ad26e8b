namespace Client; static class Placeholder;
