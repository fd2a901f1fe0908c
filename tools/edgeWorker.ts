import { join } from 'node:path'
import type { Plugin } from 'vite'
import { bundleScript } from './bundleScript.ts'

/** Adds the program that answers for the client's site on an edge runtime: one module beside the files that it serves. */
export const edgeWorker = (): Plugin => ({
  name: 'quenzo-edge-worker',
  apply: 'build',
  async generateBundle() {
    const source = await bundleScript(join(import.meta.dirname, '../edge/worker.ts'), 'es')
    this.emitFile({ type: 'asset', fileName: 'edge-worker.js', source })
  },
})
