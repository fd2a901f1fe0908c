import '../../../src/ui/styles.css'
import { NodeApi } from 'platejs'
import type { PlateEditor } from 'platejs/react'
import { createRoot, type Root } from 'react-dom/client'
import { unparsedTexts } from '../../../src/editor/longNotes/UnparsedText.ts'
import { MarkdownEditor } from '../../../src/editor/MarkdownEditor.tsx'
import { initTranslations } from '../../../src/texts/translations.ts'
import type { BenchPage } from './BenchPage.ts'

const sleep = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/** Resolves after the next frame has been painted. */
const painted = () =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(() => setTimeout(resolve))))

let longTasks: number[] = []
new PerformanceObserver((list) => {
  longTasks.push(...list.getEntries().map(({ duration }) => duration))
}).observe({ type: 'longtask' })

let root: Root | undefined
let opened: PlateEditor | undefined
let count = 0

function currentEditor(): PlateEditor {
  if (!opened) throw new Error('No note is open')
  return opened
}

const bench: BenchPage = {
  async open(markdown) {
    root?.unmount()
    root = createRoot(document.querySelector('#root') ?? document.body)
    const start = performance.now()
    root.render(
      <div style={{ height: '100vh', overflow: 'auto' }}>
        <MarkdownEditor
          variant="note"
          documentId={String(count++)}
          content={markdown}
          autoFocus
          onChange={() => {}}
          onEditorReady={(editor) => {
            opened = editor
          }}
        />
      </div>,
    )
    await painted()
    return performance.now() - start
  },

  async whole() {
    while (unparsedTexts.get(currentEditor())?.length) await sleep(20)
  },

  async placeCaret(share) {
    const editor = currentEditor()
    const paragraphs = editor.children.filter(
      (block) => block.type === 'p' && !block.listStyleType && NodeApi.string(block).length > 60,
    )
    const paragraph = paragraphs[Math.round((paragraphs.length - 1) * share)]
    const path = paragraph && editor.api.findPath(paragraph)
    if (!path) throw new Error('No paragraph to type in')
    // Blocks above get their real height only when they come near the viewport.
    for (let tries = 0; tries < 5; tries++) {
      editor.api.toDOMNode(paragraph)?.scrollIntoView({ block: 'center' })
      await sleep(60)
    }
    editor.tf.select(editor.api.end(path))
    editor.tf.focus()
  },

  takeLongTasks() {
    const taken = longTasks
    longTasks = []
    return taken
  },
}

await initTranslations()
window.bench = bench
