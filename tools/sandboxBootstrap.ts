import { join } from 'node:path'
import type { Plugin } from 'vite'
import { bundleScript } from './bundleScript.ts'

const fileName = 'sandbox-bootstrap.js'

/** Adds the script of Apps' sandboxes. Their frames have no origin, so it must be one file without imports. */
export function sandboxBootstrap(): Plugin {
  const build = () =>
    bundleScript(join(import.meta.dirname, '../src/apps/sandbox/sandboxBootstrap.ts'), 'iife')
  return {
    name: 'quenzo-sandbox-bootstrap',
    configureServer({ middlewares }) {
      middlewares.use(`/${fileName}`, async (_, response) => {
        response.setHeader('content-type', 'text/javascript')
        response.end(await build())
      })
    },
    async generateBundle() {
      this.emitFile({ type: 'asset', fileName, source: await build() })
    },
  }
}
