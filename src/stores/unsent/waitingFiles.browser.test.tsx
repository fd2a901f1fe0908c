import { expect, test, vi } from 'vitest'
import { waitingFiles } from './waitingFiles.ts'

const fileOf = (id: string) => ({ id, noteId: '', file: new File([id], `${id}.webm`) })
const stored = async () => {
  const files = await waitingFiles.read(['parts', 'whole', 'changed'])
  return files.map(({ id }) => id)
}

test('an earlier copy stays on a full device until a later one is stored, or the file is uploaded', async () => {
  const isWarned = vi.spyOn(console, 'warn').mockImplementation(() => {})
  for (const isUploaded of [false, true]) {
    waitingFiles.addPart(fileOf('parts'))
    await expect.poll(stored).toEqual(['parts'])
    const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('Full', 'QuotaExceededError')
    })
    waitingFiles.add(fileOf('whole'), 'parts')
    await expect.poll(() => isWarned).toHaveBeenCalled()
    full.mockRestore()
    isWarned.mockClear()
    expect(await stored()).toEqual(['parts'])
    if (isUploaded) await waitingFiles.remove('whole')
    else waitingFiles.add(fileOf('changed'), 'whole')
    await expect.poll(stored).toEqual(isUploaded ? [] : ['changed'])
    await waitingFiles.remove('changed')
  }
})
