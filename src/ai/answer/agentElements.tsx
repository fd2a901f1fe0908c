import { CopyButton } from '../../markdown/CopyButton.tsx'
import { languageOf } from '../../markdown/code/languageOf.ts'
import type { ElementRenderer, ElementRenderers } from '../../markdown/render/elementRenderer.ts'
import { desktopShell } from '../../platform/desktopShell.ts'
import { answerElements } from './answerElements.tsx'
import { localPathFromHref } from './localPathFromHref.ts'

/** On the computer itself, a link to a file shows it in the system's file manager. */
const renderLink: ElementRenderer = (element, render, context) => {
  const href = element.getAttribute('href') ?? ''
  const shell = desktopShell()
  const path = shell?.revealPath && localPathFromHref(href, shell.platform)
  if (!path) return answerElements.a?.(element, render, context)
  return (
    <a
      href={href}
      title={path}
      onClick={(event) => {
        event.preventDefault()
        shell.revealPath?.(path).catch(console.error)
      }}
    >
      {render(element.childNodes, { isInLink: true })}
    </a>
  )
}

/** Without colours: agents show much code, and most of it in passing. */
const renderCode: ElementRenderer = ({ firstElementChild: code }) => {
  const source = code?.textContent?.replace(/\n$/, '') ?? ''
  return (
    <div className="agent-code" data-agent-code-block>
      <div>
        {languageOf(code?.className)?.toLowerCase() ?? 'text'}
        <CopyButton content={source} size={16} />
      </div>
      <pre>
        <code>{source}</code>
      </pre>
    </div>
  )
}

/** How an agent's answers draw what their Markdown holds. */
export const agentElements: ElementRenderers = { ...answerElements, a: renderLink, pre: renderCode }
