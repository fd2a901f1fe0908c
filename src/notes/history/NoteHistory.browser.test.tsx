import { QueryClient } from '@tanstack/react-query'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { buildOptimisticNote } from '../../transport/notes/optimisticNote.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { providersOf } from '../../transport/testProviders.tsx'
import { NoteHistory } from './NoteHistory.tsx'

// One that still loads when a test is over would keep the runner from ending.
beforeEach(() => {
  vi.stubGlobal(
    'Worker',
    class extends EventTarget {
      postMessage() {}
    },
  )
})

function showHistory(client = new QueryClient({ defaultOptions: { queries: { retry: false } } })) {
  return render(
    <MemoryRouter>
      <NoteHistory noteId="a" />
    </MemoryRouter>,
    { wrapper: providersOf(client) },
  )
}

test('changes show the signs that people wrote', async () => {
  const note = { ...buildOptimisticNote({ content: 'p \\< 0.05' }), id: 'a', version: 2, historyCount: 1 }
  fakeProcedures({ 'note.get': () => note, 'note.history': () => [{ ...note, version: 1 }] })
  const { container } = await showHistory()
  await expect.poll(() => container.querySelector('.history-diff')?.textContent).toBe('p < 0.05')
})

test('the version that another device replaces meanwhile joins the earlier ones', async () => {
  let latest = 2
  const versionOf = (version: number) => ({
    ...buildOptimisticNote({ content: `Text ${version}` }),
    id: 'a',
    version,
    historyCount: version - 1,
  })
  fakeProcedures({
    'note.get': () => versionOf(latest),
    'note.history': () => Array.from({ length: latest - 1 }, (_, place) => versionOf(latest - 1 - place)),
  })
  const client = new QueryClient()
  const { container } = await showHistory(client)
  const countRows = () => container.querySelectorAll('li').length
  await expect.poll(countRows).toBe(2)
  latest = 3
  await client.refetchQueries({ queryKey: [['note', 'get']] })
  await expect.poll(countRows).toBe(3)
})

test('older versions are loaded when somebody gets there, by the keys or by scrolling', async () => {
  const note = { ...buildOptimisticNote({ content: 'Text 91' }), id: 'a', version: 91, historyCount: 90 }
  const versions = Array.from({ length: 90 }, (_, place) => ({ ...note, version: 90 - place }))
  const calls = fakeProcedures({
    'note.get': () => note,
    'note.history': ({ before = 91 }: { before?: number }) => versions.slice(91 - before).slice(0, 30),
  })
  const { container } = await showHistory()
  const place = () => container.querySelector('.note-history-count')?.textContent
  const countRows = () => container.querySelectorAll('li').length
  const next = () => window.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowRight' }))
  // Nothing is loaded yet, so that this leads nowhere.
  next()
  await expect.poll(place).toContain(' 1/91')
  expect(countRows()).toBe(30)

  await expect
    .poll(() => {
      next()
      return place()
    })
    .toContain('30/91')
  await expect.poll(countRows).toBe(60)

  container.querySelector('.scroll-area')?.scrollTo({ top: 1e6, behavior: 'instant' })
  await expect.poll(countRows).toBe(91)
  expect(calls.filter(([name]) => name === 'note.history')).toHaveLength(3)
})

test('the chosen version stays while another device writes in the note', async () => {
  const text = buildOptimisticNote({ content: 'Text' })
  const versions = [3, 2, 1].map((version) => ({ ...text, id: 'a', version }))
  fakeProcedures({
    'note.get': () => ({ ...versions[0], historyCount: versions.length - 1 }),
    'note.history': () => versions.slice(1),
  })
  const client = new QueryClient()
  const { container } = await showHistory(client)
  const rows = () => container.querySelectorAll<HTMLElement>('li button')
  await expect.poll(() => rows().length).toBe(3)
  rows()[1]?.click()
  versions.unshift({ ...text, id: 'a', version: 4 })
  await client.invalidateQueries()
  await expect.poll(() => rows().length).toBe(4)
  expect(container.querySelector('[aria-current]')?.textContent).toMatch(/2$/)
})
