#!/usr/bin/env node
// What `npm run dev` and `npm run package` call in an App's folder. Plain JavaScript, since it runs on the machine's own
// Node: that of this repository is one of its packages.
import { spawn } from 'node:child_process'
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'

const repository = fileURLToPath(new URL('../..', import.meta.url))
const isWindows = process.platform === 'win32'
const ownNode = join(repository, 'node_modules', '.bin', isWindows ? 'node.cmd' : 'node')
const node = existsSync(ownNode) ? ownNode : process.execPath
const program = join(repository, 'tools', 'appMaker', 'main.ts')

const child = spawn(node, [program, ...process.argv.slice(2)], { stdio: 'inherit', shell: isWindows })
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => child.kill(signal))
child.on('exit', (code) => process.exit(code ?? 0))
