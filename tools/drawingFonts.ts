import { createReadStream, existsSync, globSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'

const fonts = join(import.meta.dirname, '../node_modules/@excalidraw/excalidraw/dist/prod/fonts')

/** Serves the fonts of drawings, which would otherwise be loaded from another host. */
export function drawingFonts(): Plugin {
  return {
    name: 'quenzo-drawing-fonts',
    configureServer({ middlewares }) {
      middlewares.use('/drawing/fonts', ({ url = '' }, response, next) => {
        const file = join(fonts, join('/', decodeURIComponent(url)))
        if (file.endsWith('.woff2') && existsSync(file)) createReadStream(file).pipe(response)
        else next()
      })
    },
    generateBundle() {
      for (const file of globSync('**/*.woff2', { cwd: fonts })) {
        this.emitFile({
          type: 'asset',
          fileName: `drawing/fonts/${file}`,
          source: readFileSync(join(fonts, file)),
        })
      }
    },
  }
}
