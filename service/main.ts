import { join } from 'node:path'
import { createService } from './createService.ts'
import { pageFiles } from './http/pageFiles.ts'
import { readSettings } from './settings.ts'

const settings = readSettings(process.env)
const server = await createService(
  settings,
  pageFiles(
    join(import.meta.dirname, '..', 'dist'),
    settings.publicOrigin,
    `http://${settings.host ?? 'localhost'}:${settings.port}`,
  ),
)

server.on('error', (error) => {
  const taken = 'code' in error && error.code === 'EADDRINUSE'
  console.error(taken ? `Port ${settings.port} is in use. Choose another: PORT=4000 npm start` : error)
  // Its timers would go on in a service that nobody reaches, on the data of the one that has the port.
  process.exit(1)
})
server.listen(settings.port, settings.host, () =>
  console.log(`Quenzo is ready at http://localhost:${settings.port}`),
)

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => {
    server.close()
    // Let active requests finish, but don't wait for open streams.
    setTimeout(() => server.closeAllConnections(), 500).unref()
  })
}
