import { micromark } from 'micromark'
import { gfm, gfmHtml } from 'micromark-extension-gfm'
import { useMemo } from 'react'
import type { MarketplaceAppDetail } from '../../contracts/apps/marketplace/marketplace.ts'
import type { ElementRenderer, ElementRenderers } from '../../markdown/render/elementRenderer.ts'
import { renderHtml } from '../../markdown/render/renderHtml.tsx'
import { safeLinkUrl } from '../../markdown/render/safeUrl.ts'

const linkTo =
  (attribute: 'href' | 'src'): ElementRenderer =>
  (element, render) => {
    const text = attribute === 'src' ? element.getAttribute('alt') : render(element.childNodes)
    const href = safeLinkUrl(element.getAttribute(attribute))
    return href ? (
      <a href={href} target="_blank" rel="noreferrer">
        {text || href}
      </a>
    ) : (
      text
    )
  }

const elements: ElementRenderers = {
  // The page's h1 is the App's name.
  h1: (element, render) => <h2>{render(element.childNodes)}</h2>,
  h2: (element, render) => <h3>{render(element.childNodes)}</h3>,
  h3: (element, render) => <h4>{render(element.childNodes)}</h4>,
  pre: (element, render) => <pre>{render(element.childNodes)}</pre>,
  code: (element, render) => <code>{render(element.childNodes)}</code>,
  hr: () => <div className="description-gap" />,
  a: linkTo('href'),
  // A link instead of the image, whose host could track visitors.
  img: linkTo('src'),
}

interface MarkdownDescriptionProps {
  content: string
  direction?: MarketplaceAppDetail['direction']
}

/** Renders the publisher's description of an App. HTML is shown as text. */
export function MarkdownDescription({ content, direction }: MarkdownDescriptionProps) {
  const description = useMemo(
    () =>
      renderHtml(
        micromark(content, { extensions: [gfm({ singleTilde: false })], htmlExtensions: [gfmHtml()] }),
        undefined,
        elements,
      ),
    [content],
  )
  return (
    <div className="app-description" dir={direction}>
      {description}
    </div>
  )
}
