import '../ui/prose.css'
import './markdown.css'
import { micromark } from 'micromark'
import { Fragment, useMemo } from 'react'
import { classes } from '../ui/controls/classes.ts'
import { useTheme } from '../ui/controls/theme/ThemeProvider.tsx'
import { MarkdownCodeBlock } from './code/MarkdownCodeBlock.tsx'
import { NoteImage } from './elements/MarkdownImage.tsx'
import { MarkdownErrorBoundary, MarkdownFallback } from './elements/sourceFallbacks.tsx'
import { mayHoldFormula } from './math/loadMathPlugins.ts'
import type { MathPlugins } from './math/mathPlugins.ts'
import { useMathPlugins } from './math/useMathPlugins.ts'
import { NoteActions } from './NoteActions.ts'
import { allowedProps } from './render/allowedElements.ts'
import type { ElementRenderers } from './render/elementRenderer.ts'
import { markdownElements } from './render/markdownElements.tsx'
import { renderHtml } from './render/renderHtml.tsx'
import { safeMediaUrl } from './render/safeUrl.ts'
import { renderNote } from './renderNote.tsx'
import { setTasks } from './tasks/setTasks.ts'

interface MarkdownRenderProps {
  /** The note's Markdown. */
  content?: string
  /** Called with the new Markdown when a task is checked or unchecked. Another click wouldn't take back one that was partly done. */
  onChange?: (content: string, wasPartlyDone: boolean) => void
  /** Tasks are read-only. */
  isShareMode?: boolean
  /** More space between blocks, for a full page. */
  largeSpacing?: boolean
}

/** Renders a note's Markdown. */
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
          ? (lines: number[], isChecked: boolean, wasPartlyDone: boolean) =>
              onChange(setTasks(content, lines, isChecked), wasPartlyDone)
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

/** A component of its own, so that the error boundary catches errors while parsing. */
function Note({ content, math }: { content: string; math?: MathPlugins }) {
  const { elements, shape } = renderNote(content, math)
  return <Fragment key={shape}>{elements}</Fragment>
}

const isPublicPath = (path: string) => path.includes('share') || /^\/(?:blog\/|@)/.test(path)

/** Diagrams and link cards would jump with every word that arrives. */
const streamedElements: ElementRenderers = {
  ...markdownElements,
  p: (element, render) => <p {...allowedProps(element)}>{render(element.childNodes)}</p>,
  img: (element) => {
    const src = safeMediaUrl(element.getAttribute('src'))
    return src && <NoteImage src={src} alt={element.getAttribute('alt') ?? ''} />
  },
  pre: ({ firstElementChild: code }) => (
    <MarkdownCodeBlock className={code?.className} source={code?.textContent ?? ''} />
  ),
}

/** Text that is still being streamed: plain Markdown with highlighted code. */
export const StreamingCodeBlock = ({ markdown }: { markdown: string }) => (
  <div className="markdown-body content prose">
    {renderHtml(micromark(markdown), undefined, streamedElements)}
  </div>
)
