import '../../../src/ui/styles.css'
import { createRoot, type Root } from 'react-dom/client'
import { NoteEditor } from '../../../src/composer/NoteEditor.tsx'
import { editorHandles, focusText } from '../../../src/editor/surface/caret/focusLastEditor.ts'
import { QuenzoGuideMascot } from '../../../src/mascot/QuenzoGuideMascot.tsx'
import { initTranslations } from '../../../src/texts/translations.ts'
import type { BenchPage } from './BenchPage.ts'

const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Resolves after the next frame has been painted. */
const painted = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve))))

let root: Root | undefined
let count = 0

function currentText(): HTMLElement {
  const text = document.querySelector<HTMLElement>('[data-slate-editor]')
  if (!text) throw new Error('No note is open')
  return text
}

const bench: BenchPage = {
  async open(markdown) {
    root?.unmount()
    root = createRoot(document.querySelector('#root') ?? document.body)
    const start = performance.now()
    root.render(
      <div style={{ display: 'flex', flexDirection: 'column', height: '100vh' }}>
        <NoteEditor
          mode="edit"
          noteId={String(count++)}
          content={markdown}
          fullscreen
          showTopToolbar
          autoFocus
          onChange={() => {}}
          onUpload={() => {}}
          onSend={async () => {}}
        />
      </div>,
    )
    await painted()
    return performance.now() - start
  },

  async whole() {
    editorHandles.get(currentText())?.parseAll()
    await sleep(1000)
  },

  async placeCaret(share) {
    const text = currentText()
    const lines = [...text.querySelectorAll<HTMLElement>('p[data-block-id]:not([role="listitem"])')].filter(
      ({ textContent }) => textContent.length > 60 || text.querySelector('td') !== null,
    )
    const line = lines[Math.round((lines.length - 1) * share)]
    if (!line) throw new Error('No paragraph to type in')
    // Blocks above get their real height only when they come near the viewport.
    for (let tries = 0; tries < 5; tries++) {
      line.scrollIntoView({ block: 'center' })
      await sleep(60)
    }
    focusText(text, line)
  },

  showMascot() {
    const corner = document.body.appendChild(document.createElement('div'))
    corner.className = 'mascot-box'
    corner.style.cssText = 'position: fixed; right: 18px; bottom: 18px; width: 72px; height: 72px'
    createRoot(corner).render(<QuenzoGuideMascot ambient followPointer />)
  },
}

await initTranslations()
window.bench = bench
