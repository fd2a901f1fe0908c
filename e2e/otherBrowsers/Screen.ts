import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { createInterface } from 'node:readline'
import { findProgram } from './OtherBrowser.ts'

const program = findProgram('Xvfb')

/** A screen for windows that nobody sees. Without a window, browsers report no mouse and start no drags. */
export class Screen {
  static readonly isInstalled = program !== undefined
  /** The environment of programs that open their windows there. */
  readonly env: NodeJS.ProcessEnv
  readonly #server: ChildProcess

  private constructor(server: ChildProcess, number: string) {
    this.#server = server
    this.env = { ...process.env, DISPLAY: `:${number}`, GDK_BACKEND: 'x11' }
  }

  static async start(): Promise<Screen> {
    const server = spawn(program ?? '', ['-displayfd', '1'], { stdio: ['ignore', 'pipe', 'ignore'] })
    for await (const line of createInterface(server.stdout)) return new Screen(server, line)
    throw new Error('The screen did not start')
  }

  close = () => stop(this.#server)
}

export async function stop(program: ChildProcess) {
  const isClosed = once(program, 'exit')
  program.kill()
  await isClosed
}
