import type { ReactNode } from 'react'
import { HeavyBlock } from '../blocks/HeavyBlock.tsx'
import { EchartsWrapper, MarkmapWrapper, MermaidWrapper } from '../blocks/heavyBlocks.ts'
import { languageOf } from '../blocks/languageOf.ts'
import { MarkdownCodeBlock } from '../elements/MarkdownCodeBlock.tsx'
import type { ReadElement } from './Reading.ts'

/** The languages whose code is a drawing. */
const drawings = new Map<string, (source: string) => ReactNode>([
  ['mermaid', (source) => <MermaidWrapper content={source} />],
  ['mindmap', (source) => <MarkmapWrapper content={source} />],
  ['echarts', (source) => <EchartsWrapper options={source.trim()} />],
])

export const readCode: ReadElement = (element, read) => {
  const code = element.querySelector(':scope > code')
  if (!code) return <pre>{read(element.childNodes, { hasTags: false })}</pre>
  const source = code.textContent ?? ''
  const draw = drawings.get(languageOf(code.className) ?? '')
  if (draw)
    return (
      <HeavyBlock source={source} isDrawing>
        {draw(source)}
      </HeavyBlock>
    )
  return <MarkdownCodeBlock className={code.className} source={source} />
}
