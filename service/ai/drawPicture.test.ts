import { expect, test } from 'vitest'
import { drawPicture } from './drawPicture.ts'
import { demoModels } from './models/demo/demoModels.ts'

test('a model draws that refuses to be asked for a format', async () => {
  const [demo] = demoModels
  if (!demo) throw new Error('There is no demo model.')
  const strictFetch: typeof fetch = async (_, init) =>
    String(init?.body).includes('response_format')
      ? Response.json({ error: { message: "Unknown parameter: 'response_format'." } }, { status: 400 })
      : Response.json({ data: [{ b64_json: btoa('drawn') }] })
  const { bytes } = await drawPicture({ ...demo, fetch: strictFetch }, 'a boat')
  expect(String(bytes)).toBe('drawn')
})
