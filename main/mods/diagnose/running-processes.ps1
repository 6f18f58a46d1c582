$epoch = [DateTime]::new(1970, 1, 1, 0, 0, 0, [DateTimeKind]::Utc)
foreach ($process in Get-Process) {
  try {
    if ($process.Path) {
      $started = [long]($process.StartTime.ToUniversalTime() - $epoch).TotalMilliseconds
      "$($process.Path)|$started"
    } else {
      "$($process.Name).exe|0"
    }
  } catch {}
}
