import { join } from 'node:path'
import { createService } from './createService.ts'
import { pageFiles } from './http/pageFiles.ts'
import { readProgramSettings } from './readProgramSettings.ts'
import { localOrigin } from './settings.ts'

const settings = readProgramSettings()
const server = await createService(
  settings,
  pageFiles(join(import.meta.dirname, '..', 'dist'), settings.publicOrigin, localOrigin(settings)),
)

server.on('error', (error) => {
  const taken = 'code' in error && error.code === 'EADDRINUSE'
  console.error(taken ? `Port ${settings.port} is in use. Choose another: PORT=4000 npm start` : error)
  // Its timers would go on in a service that nobody reaches, on the data of the one that has the port.
  if (!server.listening) process.exit(1)
})
server.listen(settings.port, settings.host, () => {
  console.log(`Quenzo is ready at ${settings.publicOrigin}`)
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
