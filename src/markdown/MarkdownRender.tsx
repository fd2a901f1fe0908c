import '../ui/prose.css'
import './markdown.css'
import { micromark } from 'micromark'
import { Fragment, type ReactNode, useEffect, useMemo, useState } from 'react'
import { classes } from '../ui/controls/classes.ts'
import { useTheme } from '../ui/controls/theme/ThemeProvider.tsx'
import { MarkdownErrorBoundary } from './blocks/MarkdownErrorBoundary.tsx'
import { MarkdownFallback } from './blocks/MarkdownFallback.tsx'
import { MarkdownCodeBlock } from './elements/MarkdownCodeBlock.tsx'
import { NoteImage } from './elements/MarkdownImage.tsx'
import {
  loadedMathPlugins,
  loadMathPlugins,
  type MathPlugins,
  mayHoldFormula,
} from './math/loadMathPlugins.ts'
import { NoteActions } from './NoteActions.ts'
import { noteView } from './noteView.tsx'
import { markdownElements } from './reading/markdownElements.tsx'
import type { ElementReaders } from './reading/Reading.ts'
import { readHtml } from './reading/readHtml.tsx'
import { mediaAddress } from './reading/safeAddress.ts'
import { setTasks } from './tasks/setTasks.ts'

interface MarkdownRenderProps {
  /** The note's Markdown. */
  content?: string
  /** Receives the whole text after someone ticked a task. */
  onChange?: (content: string) => void
  /** Tasks can only be read. */
  isShareMode?: boolean
  /** More room between the blocks, for a page of its own. */
  largeSpacing?: boolean
}

/** The plugins for formulas, as soon as a text that may hold one has brought them. */
function useMathPlugins(isNeeded: boolean) {
  const [math, setMath] = useState(loadedMathPlugins)
  useEffect(() => {
    if (!isNeeded || math) return
    let isShown = true
    loadMathPlugins().then(
      (plugins) => isShown && setMath(plugins),
      (error) => console.error('The formulas stay as they were typed:', error),
    )
    return () => {
      isShown = false
    }
  }, [isNeeded, math])
  return isNeeded ? math : undefined
}

/** Inside the boundary, which catches what fails while a text is read. */
function Note({ content, math }: { content: string; math?: MathPlugins }) {
  const { elements, shape } = noteView(content, math)
  return <Fragment key={shape}>{elements}</Fragment>
}

const isPublicPath = (path: string) => path.includes('share') || /^\/(?:blog\/|@)/.test(path)

/** A note to read. */
export function MarkdownRender({
  content = '',
  onChange,
  isShareMode = false,
  largeSpacing = false,
}: MarkdownRenderProps) {
  const { resolvedTheme } = useTheme()
  const math = useMathPlugins(mayHoldFormula(content))
  const areTagsInert = isPublicPath(window.location.pathname)
  const actions = useMemo(
    () => ({
      areTagsInert,
      setTasks:
        onChange && !isShareMode
          ? (lines: number[], isChecked: boolean) => onChange(setTasks(content, lines, isChecked))
          : undefined,
    }),
    [areTagsInert, content, isShareMode, onChange],
  )
  const look = classes('markdown-body', largeSpacing && 'markdown-large-spacing')
  return (
    <div className={look}>
      <div className={`${look} content prose`} data-markdown-theme={resolvedTheme}>
        <NoteActions value={actions}>
          <MarkdownErrorBoundary resetKey={content} fallback={<MarkdownFallback source={content} />}>
            <Note content={content} math={math} />
          </MarkdownErrorBoundary>
        </NoteActions>
      </div>
    </div>
  )
}

/** A text that is still arriving: plain Markdown with highlighted code. */
export const StreamingCodeBlock = ({ markdown }: { markdown: string }) => (
  <div className="markdown-body content prose">{streamedView(markdown)}</div>
)

/** Half a drawing or half a card would jump with every word that arrives. */
const readers: ElementReaders = {
  ...markdownElements,
  p: (element, read) => <p>{read(element.childNodes)}</p>,
  img: (element) => {
    const src = mediaAddress(element.getAttribute('src'))
    return src && <NoteImage src={src} alt={element.getAttribute('alt') ?? ''} />
  },
  pre: ({ firstElementChild: code }) => (
    <MarkdownCodeBlock className={code?.className} source={code?.textContent ?? ''} />
  ),
}

const streamedView = (markdown: string): ReactNode => readHtml(micromark(markdown), undefined, readers)
