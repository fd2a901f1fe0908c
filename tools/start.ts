import { buildClient } from './buildClient.ts'

await buildClient()
await import('../service/main.ts')
