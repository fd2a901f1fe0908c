import fs from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { tmpdir } from 'node:os'
import { onTestFinished, vi } from 'vitest'

/** Leaves the service only so many free bytes on the disk until the test ends. */
export function fillDisk(free = 0) {
  const space = vi
    .spyOn(fs, 'statfsSync')
    .mockReturnValue({ ...fs.statfsSync(tmpdir()), bavail: free, bsize: 1 })
  syncBuiltinESMExports()
  onTestFinished(() => {
    space.mockRestore()
    syncBuiltinESMExports()
  })
}
