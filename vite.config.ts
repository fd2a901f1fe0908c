import { createHash } from 'node:crypto'
import { globSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { firstScreenChunk } from './tools/firstScreenChunk.ts'
import { pageScripts } from './tools/pageScripts.ts'

/** Changes with the texts alone: a build that leaves them as they are keeps them in people's caches. */
function buildId(): string {
  const hash = createHash('sha1')
  for (const file of globSync('public/locales/*/translation.json').sort()) hash.update(readFileSync(file))
  return hash.digest('hex')
}

const emojiWorker = 'fluent-emoji-cache-sw'

const define = { __BUILD_ID__: JSON.stringify(buildId()) }

export default defineConfig({
  define,
  plugins: [pageScripts(define), react(), tailwindcss()],
  resolve: { alias: [{ find: /^validator$/, replacement: resolve('src/editor/kits/docxValidator.ts') }] },
  // The one that colours code loads its grammars on demand.
  worker: { format: 'es' },
  build: {
    target: 'es2022',
    // Diagrams, charts and the editor are large, and each loads alone when it is needed.
    chunkSizeWarningLimit: 1500,
    rolldownOptions: {
      // The package does not say so itself, and its sockets, which nobody opens, would load before the first note.
      treeshake: { moduleSideEffects: [{ test: /node_modules.@trpc.client/, sideEffects: false }] },
      checks: { moduleLevelDirective: false },
      input: { index: 'index.html', [emojiWorker]: 'src/boot/emojiWorker.ts' },
      output: {
        codeSplitting: { groups: [firstScreenChunk] },
        // A worker for the whole site must lie at its root, under a name that never changes.
        entryFileNames: ({ name }) => (name === emojiWorker ? '[name].js' : 'assets/[name]-[hash].js'),
      },
    },
  },
})
