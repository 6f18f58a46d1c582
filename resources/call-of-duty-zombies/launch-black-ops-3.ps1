# Starts Black Ops III through Steam with the mod loaded.
param(
  [Parameter(Mandatory)] [string] $GameRoot,
  [Parameter(Mandatory)] [string] $SteamPath,
  [Parameter(Mandatory)] [string] $SteamAppId
)
$ErrorActionPreference = 'Stop'
[Console]::OutputEncoding = [Text.UTF8Encoding]::new($false)

# Folders with a leading dot belong to an unfinished install.
$mod = Get-ChildItem -LiteralPath (Join-Path $GameRoot 'mods') -Directory -ErrorAction SilentlyContinue |
  Where-Object { $_.Name -notlike '.*' -and (Test-Path -LiteralPath (Join-Path $_.FullName 'kelvori-version.txt')) } |
  Select-Object -First 1
if (-not $mod) {
  [Console]::Error.WriteLine('The Kelvori mod is not installed in this copy of Black Ops III.')
  exit 1
}
Start-Process -FilePath $SteamPath -ArgumentList '-applaunch', $SteamAppId, '+set', 'fs_game', $mod.Name
