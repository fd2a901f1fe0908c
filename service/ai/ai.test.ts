import { expect, test } from 'vitest'
import { startService } from '../testService.ts'

const service = await startService()
const ada = await service.visitor().signUp('ada@example.com')

const models = ['/api/chat/models', undefined] as const
const recording = ['/api/ai/transcribe/attachment/a%20b', { method: 'POST' }] as const

test('tells its users, and them alone, that it has no models', async () => {
  expect(await (await ada.fetch(...models)).json()).toEqual({
    models: [],
    features: { transcription: false, imageGeneration: false },
  })
  expect(await (await ada.fetch(...recording)).json()).toEqual({ status: 'unconfigured' })
  const strangers = await Promise.all([
    service.visitor().fetch(...models),
    service.visitor().fetch(...recording),
  ])
  expect(strangers.map(({ status }) => status)).toEqual([401, 401])
})
