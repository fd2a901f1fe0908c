import { join } from 'node:path'
import { createService } from './createService.ts'
import { pageFiles } from './http/pageFiles.ts'
import { listen } from './listen.ts'
import { lockDataFolder } from './lockDataFolder.ts'
import { readProgramSettings } from './readProgramSettings.ts'
import { localOrigin } from './settings.ts'

const settings = readProgramSettings()
lockDataFolder(settings.dataFolder, 'npm start')
const server = await createService(
  settings,
  pageFiles(join(import.meta.dirname, '..', 'dist'), settings.publicOrigin, localOrigin(settings)),
)

listen(server, settings, 'npm start')
server.once('listening', () => {
  // `npm start` ends a service that is silent.
  const tellParent = () => process.send?.('alive', undefined, undefined, () => {})
  tellParent()
  setInterval(tellParent, 1000).unref()
})

function stop() {
  server.close()
  // Let active requests finish, but don't wait for open streams.
  setTimeout(() => server.closeAllConnections(), 500).unref()
}
process.once('SIGINT', stop)
process.once('SIGTERM', stop)
// The parent process is gone, perhaps before the service was ready.
if (process.connected === false) stop()
process.once('disconnect', stop)
// The listener would keep the service alive.
process.channel?.unref()
