import { expect, test } from 'vitest'
import { startService, type Visitor } from '../testService.ts'

const service = await startService({ hasDemoModel: true })
const ada = await service.visitor().signUp('ada@example.com')
const eve = await service.visitor().signUp('eve@example.com')

async function upload(visitor: Visitor, name: string, type: string) {
  const body = new FormData()
  body.append('file', new Blob(['sound'], { type }), name)
  const { id }: { id: string } = await (
    await visitor.fetch('/api/file/upload', { method: 'POST', body })
  ).json()
  return id
}

const transcribe = async (visitor: Visitor, id: string) =>
  (await visitor.post(`/api/ai/transcribe/attachment/${id}`, {})).json()

test('a recording keeps its words, and is nobody else’s', async () => {
  const id = await upload(ada, 'voice.webm', 'audio/webm')
  expect(await transcribe(eve, id)).not.toHaveProperty('status')
  const result = await transcribe(ada, id)
  expect(result).toEqual({ status: 'completed', text: expect.stringContaining('demo model') })
  const note = { content: 'spoken', type: 'QUENZ', attachmentIds: [id] }
  const created = await (await ada.post('/trpc/note.create', { json: note })).json()
  expect(created.result.data.json.attachments).toMatchObject([{ metadata: { transcription: result } }])
  expect(await transcribe(ada, await upload(ada, 'a.txt', 'text/plain'))).not.toHaveProperty('status')
})

test('a picture is kept only on request', async () => {
  const draw = async (body: object) => (await ada.post('/api/ai/image', body)).json()
  const kept = await draw({ prompt: 'A cat', persist: true })
  expect(kept).toMatchObject({ attachmentId: expect.any(String), mediaType: 'image/png' })
  expect((await ada.fetch(kept.filePath)).status).toBe(200)
  expect((await eve.fetch(kept.filePath)).status).not.toBe(200)
  expect(await draw({ prompt: 'A cat' })).toEqual({
    mediaType: 'image/png',
    url: expect.stringMatching(/^data:image\/png;base64,/),
  })
  expect(await draw({})).toMatchObject({ message: expect.any(String) })
})
