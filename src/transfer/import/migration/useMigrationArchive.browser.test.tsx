import { afterEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { useMigrationArchive } from './useMigrationArchive.ts'

const message = {
  type: 'QUENZO_CLOUD_MIGRATION_ARCHIVE',
  requestId: 'r1',
  fileName: 'notes.zip',
  archive: new Blob(['zip']),
}

function Page({ onArchive }: { onArchive: (file: File) => void }) {
  useMigrationArchive(onArchive)
  return null
}

const before = window.location.href
afterEach(() => {
  vi.unstubAllEnvs()
  window.history.replaceState(null, '', before)
})

test('takes an archive only from the window that was asked, and with the newest callback', async () => {
  const frame = document.createElement('iframe')
  document.body.append(frame)
  const opener = frame.contentWindow
  if (!opener) throw new Error('No window')
  const { origin } = window.location
  vi.stubEnv('VITE_MIGRATION_ORIGINS', origin)
  vi.spyOn(window, 'opener', 'get').mockReturnValue(opener)
  const address = new URL(before)
  address.searchParams.set('quenzoMigration', 'r1')
  window.history.replaceState({ kept: true }, '', address)
  const asked = vi.fn()
  opener.addEventListener('message', ({ data }) => asked(data))

  const [first, second] = [vi.fn(), vi.fn()]
  const { rerender } = await render(<Page onArchive={first} />)
  await expect
    .poll(() => asked.mock.calls)
    .toEqual([[{ type: 'QUENZO_CLOUD_MIGRATION_READY', requestId: 'r1' }]])
  await rerender(<Page onArchive={second} />)

  const send = (data: unknown, source: Window = opener, from = origin) =>
    window.dispatchEvent(new MessageEvent('message', { data, source, origin: from }))
  send(message, window)
  send(message, opener, 'https://evil.example')
  send({ ...message, requestId: 'r2' })
  send({ ...message, fileName: 'a'.repeat(256) })
  send({ ...message, archive: new Blob([]) })
  expect(second).not.toHaveBeenCalled()
  send(message)
  expect(first).not.toHaveBeenCalled()
  expect(second.mock.lastCall?.[0]).toMatchObject({ name: 'notes.zip', type: 'application/zip', size: 3 })
  expect(window.location.search).not.toContain('quenzoMigration')
  expect(window.history.state).toEqual({ kept: true })
})
