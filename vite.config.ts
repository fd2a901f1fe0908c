import { createHash } from 'node:crypto'
import { globSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { chunkCircles } from './tools/chunkCircles.ts'
import { drawingFonts } from './tools/drawingFonts.ts'
import { edgeWorker } from './tools/edgeWorker.ts'
import { emojiPictures } from './tools/emoji/emojiPictures.ts'
import { firstScreenChunks } from './tools/firstScreenChunks.ts'
import { formerVersions } from './tools/formerVersions.ts'
import { laterChunks } from './tools/laterChunks.ts'
import { pageScripts } from './tools/pageScripts.ts'
import { sandboxBootstrap } from './tools/sandboxBootstrap.ts'
import { noticesFile, thirdPartyNotices } from './tools/thirdPartyNotices.ts'

/** A hash of the translations, so that cached ones survive builds that don't change them. */
function buildId(): string {
  const hash = createHash('sha1')
  for (const file of globSync('public/locales/*/translation.json').sort()) hash.update(readFileSync(file))
  return hash.digest('hex')
}

const emojiWorker = 'fluent-emoji-cache-sw'

/**
 * For older browsers the style sheets would say `:lang(ar)` in place of `:dir(rtl)`, which knows the language of the page,
 * but not that of each text in it. The number is that of `Features.DirSelector` in lightningcss, which comes with Vite.
 */
const dirSelector = 4

const define = { __BUILD_ID__: JSON.stringify(buildId()) }

export default defineConfig({
  define,
  plugins: [
    pageScripts(define),
    react(),
    tailwindcss(),
    drawingFonts(),
    emojiPictures(),
    thirdPartyNotices(),
    edgeWorker(),
    sandboxBootstrap(),
    chunkCircles(),
    // About seven versions.
    formerVersions(100),
  ],
  resolve: {
    alias: [
      { find: /^validator$/, replacement: resolve('src/editor/writing/clipboard/docxValidator.ts') },
      // Its check for old browsers throws errors while the editor loads. With tests or developer tools attached, the browser
      // would parse the whole editor again for their stack traces.
      { find: /^\.\/_getTag(\.js)?$/, replacement: './_baseGetTag$1' },
    ],
  },
  // The highlighting worker loads its grammars on demand, which needs ES modules.
  worker: { format: 'es' },
  css: { lightningcss: { exclude: dirSelector } },
  build: {
    target: 'es2022',
    license: { fileName: noticesFile },
    // Diagrams, charts and the editor are large, but load on demand.
    chunkSizeWarningLimit: 2500,
    rolldownOptions: {
      // The package lacks the flag, and its unused WebSocket link would load before the first note.
      treeshake: { moduleSideEffects: [{ test: /node_modules.@trpc.client/, sideEffects: false }] },
      checks: { moduleLevelDirective: false },
      input: { index: 'index.html', [emojiWorker]: 'src/boot/emojiWorker.ts' },
      output: {
        // The first file names all others. Seven of these are unique enough, and take 600 bytes less there.
        hashCharacters: 'hex',
        chunkFileNames: 'assets/[name]-[hash:7].js',
        assetFileNames: 'assets/[name]-[hash:7][extname]',
        codeSplitting: { groups: [...firstScreenChunks, ...laterChunks] },
        // A service worker for the whole site needs a fixed name at its root.
        entryFileNames: ({ name }) => (name === emojiWorker ? '[name].js' : 'assets/[name]-[hash].js'),
      },
    },
  },
})
