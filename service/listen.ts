import type { Server } from 'node:http'
import type { Settings } from './settings.ts'

/** Opens the service to its users. If the port is taken, the program says so and ends. `command` is what started it. */
export function listen(server: Server, { port, host, publicOrigin }: Settings, command: string) {
  server.on('error', (error) => {
    const taken = 'code' in error && error.code === 'EADDRINUSE'
    console.error(taken ? `Port ${port} is in use. Choose another: PORT=4000 ${command}` : error)
    // Its timers would go on in a service that nobody reaches, on the data of the one that has the port.
    if (!server.listening) process.exit(1)
  })
  server.listen(port, host, () => console.log(`Quenzo is ready at ${publicOrigin}`))
}
