import { expect, test, vi } from 'vitest'
import { fetchSiteNotes } from './fetchSiteNotes.ts'

const query = { page: 1, size: 30, searchText: '' }

async function read(answer: unknown) {
  vi.stubGlobal('fetch', async () => Response.json(answer))
  return fetchSiteNotes('https://other.example', query, new AbortController().signal)
}

test('addresses in the notes of another site lead there', async () => {
  const [note] = await read([
    {
      id: 7,
      type: 1,
      content: '![dune](/api/file/a.png) [b](https://b.example/) <img src="/c.png">',
      attachments: [
        { id: 1, name: 'a.png', path: '/api/file/a.png', type: 'image/png' },
        { id: 2, path: 'javascript:alert(1)' },
      ],
      account: { name: 'ann', nickname: 'Ann', image: '/ann.png' },
    },
  ])
  expect(note).toMatchObject({
    id: 'https://other.example/7',
    type: 1,
    content:
      '![dune](https://other.example/api/file/a.png) [b](https://b.example/) <img src="https://other.example/c.png">',
    attachments: [{ path: 'https://other.example/api/file/a.png' }, { path: '' }],
    account: { name: 'Ann', image: 'https://other.example/ann.png' },
    originURL: 'https://other.example',
  })
})

test('whatever a site answers, cards can show it', async () => {
  const [note, ...others] = await read([
    { content: 5, title: {}, attachments: 'none', account: 'me' },
    null,
    'x',
  ])
  expect(note).toMatchObject({ content: '', title: '', attachments: [], account: null })
  expect(others).toEqual([])
  await expect(read({ items: [] })).rejects.toThrow('no list of notes')
})
