// Serves the service and, with hot reload, the client from one process and one origin.
import { readFile } from 'node:fs/promises'
import { createServer } from 'vite'
import { createService } from '../service/createService.ts'
import { listen } from '../service/listen.ts'
import { lockDataFolder } from '../service/lockDataFolder.ts'
import { readProgramSettings } from '../service/readProgramSettings.ts'
import { listSamplesIn } from './listSamples.ts'

const settings = readProgramSettings()
lockDataFolder(settings.dataFolder, 'npm run dev')
await listSamplesIn(settings.dataFolder)
const client = await createServer({ appType: 'custom', server: { middlewareMode: true } })

const server = await createService(settings, (request, response, url) => {
  client.middlewares(request, response, async () => {
    const shell = await client.transformIndexHtml(url.pathname, await readFile('index.html', 'utf8'))
    response.writeHead(200, { 'content-type': 'text/html' }).end(shell)
  })
})
listen(server, settings, 'npm run dev')
