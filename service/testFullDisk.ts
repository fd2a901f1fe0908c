import fs from 'node:fs'
import { syncBuiltinESMExports } from 'node:module'
import { tmpdir } from 'node:os'
import { onTestFinished, vi } from 'vitest'

/** Leaves the service no free space on the disk until the test ends. */
export function fillDisk() {
  const space = vi.spyOn(fs, 'statfsSync').mockReturnValue({ ...fs.statfsSync(tmpdir()), bavail: 0 })
  syncBuiltinESMExports()
  onTestFinished(() => {
    space.mockRestore()
    syncBuiltinESMExports()
  })
}
