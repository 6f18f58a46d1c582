$ErrorActionPreference = 'SilentlyContinue'
$paths = @()
$launcherKeys = 'HKLM:\SOFTWARE\WOW6432Node\Rockstar Games', 'HKLM:\SOFTWARE\Rockstar Games', 'HKCU:\SOFTWARE\Rockstar Games'
foreach ($key in $launcherKeys) {
  foreach ($game in Get-ChildItem $key) {
    $folder = (Get-ItemProperty $game.PSPath).InstallFolder
    if ($folder) { $paths += $folder }
  }
}
$uninstall = 'Microsoft\Windows\CurrentVersion\Uninstall'
foreach ($key in "HKLM:\SOFTWARE\WOW6432Node\$uninstall", "HKLM:\SOFTWARE\$uninstall", "HKCU:\SOFTWARE\$uninstall") {
  foreach ($program in Get-ChildItem $key) {
    if ($program.PSChildName -like 'Steam App *') { continue }
    $values = Get-ItemProperty $program.PSPath
    if ($values.Publisher -like 'Rockstar Games*' -and $values.InstallLocation) { $paths += $values.InstallLocation }
  }
}
$drives = @([System.IO.DriveInfo]::GetDrives() | Where-Object { $_.DriveType -eq 'Fixed' } | ForEach-Object { $_.Name })
@{ paths = $paths; drives = $drives } | ConvertTo-Json -Compress
