import { readSettings } from '../service/settings.ts'
import { buildClient } from './buildClient.ts'
import { listSamplesIn } from './listSamples.ts'

await buildClient()
await listSamplesIn(readSettings(process.env).dataFolder)
await import('../service/main.ts')
