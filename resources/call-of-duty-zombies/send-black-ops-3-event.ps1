# Puts a batch of events into the mod's inbox and has the running game execute it, once its window is in front.
param(
  [Parameter(Mandatory)] [string] $GameRoot,
  [Parameter(Mandatory)] [string] $EventEnvelopesBase64,
  [int] $ForegroundWaitMilliseconds = 5000
)
$ErrorActionPreference = 'Stop'
[Console]::OutputEncoding = [Text.UTF8Encoding]::new($false)

function Stop-Delivery([string] $Reason) {
  [Console]::Error.WriteLine($Reason)
  exit 1
}

# Folders with a leading dot belong to an unfinished install.
$mod = Get-ChildItem -LiteralPath (Join-Path $GameRoot 'mods') -Directory -ErrorAction SilentlyContinue |
  Where-Object { $_.Name -notlike '.*' -and (Test-Path -LiteralPath (Join-Path $_.FullName 'kelvori-version.txt')) } |
  Select-Object -First 1
if (-not $mod) { Stop-Delivery 'The Kelvori mod is not installed in this copy of Black Ops III.' }

# The path of a game that runs as administrator can't be read.
$program = [IO.Path]::GetFullPath((Join-Path $GameRoot 'BlackOps3.exe'))
$game = Get-Process -Name 'BlackOps3' -ErrorAction SilentlyContinue |
  Where-Object { -not $_.Path -or $_.Path -eq $program } |
  Select-Object -First 1
if (-not $game) { Stop-Delivery 'Black Ops III is not running.' }
$window = $game.MainWindowHandle
if ($window -eq [IntPtr]::Zero) {
  Stop-Delivery 'Black Ops III does not currently have an interactive game window.'
}

Add-Type -Namespace Kelvori -Name Desktop -MemberDefinition @'
[StructLayout(LayoutKind.Sequential)]
public struct Key { public ushort Code, Scan; public uint Flags, Time; public IntPtr Extra; }
// As large as the largest kind of input, a mouse's.
[StructLayout(LayoutKind.Sequential)]
public struct Input { public uint Type; public Key Key; public int Rest1, Rest2; }
[DllImport("user32.dll")] public static extern IntPtr GetForegroundWindow();
[DllImport("user32.dll")] static extern uint SendInput(uint count, Input[] inputs, int size);
public static bool Send(ushort scan, uint flags) {
  var input = new Input { Type = 1, Key = new Key { Scan = scan, Flags = flags } };
  return SendInput(1, new[] { input }, Marshal.SizeOf(typeof(Input))) == 1;
}
'@

$deadline = [DateTime]::UtcNow.AddMilliseconds($ForegroundWaitMilliseconds)
while ([Kelvori.Desktop]::GetForegroundWindow() -ne $window) {
  if ([DateTime]::UtcNow -ge $deadline) {
    Stop-Delivery '[KVR_GAME_NOT_FOREGROUND] Black Ops III is waiting in the background.'
  }
  Start-Sleep -Milliseconds 100
}

[string[]] $envelopes = ConvertFrom-Json ([Text.Encoding]::UTF8.GetString([Convert]::FromBase64String($EventEnvelopesBase64)))
$id = $envelopes[0].Split('|')[0]
$line = 'modvar kvr_batch_{0} "{1}"'
$lines = @(
  $line -f 'id', $id
  $line -f 'count', $envelopes.Count
  for ($slot = 0; $slot -lt $envelopes.Count; $slot++) { $line -f $slot, $envelopes[$slot] }
  $line -f 'commit', $id
)
# Outside the mod's folder, where a leftover would be taken for somebody else's file.
$new = Join-Path $mod.Parent.FullName ".$($mod.Name).kvr-event.tmp"
[IO.File]::WriteAllLines($new, [string[]] $lines, [Text.Encoding]::ASCII)
[IO.File]::Replace($new, (Join-Path $mod.FullName 'kvr_event.cfg'), [NullString]::Value)

# F8 by its place on the keyboard, held for a few frames.
$scanCode = 0x42
$isPressed = [Kelvori.Desktop]::Send($scanCode, 0x8)
Start-Sleep -Milliseconds 60
$isReleased = [Kelvori.Desktop]::Send($scanCode, 0xA)
$isInFront = [Kelvori.Desktop]::GetForegroundWindow() -eq $window
if (-not ($isPressed -and $isReleased -and $isInFront)) { Stop-Delivery 'Black Ops III did not acknowledge the events.' }
