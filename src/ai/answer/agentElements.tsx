import { CopyButton } from '../../markdown/CopyButton.tsx'
import { languageOf } from '../../markdown/code/languageOf.ts'
import type { ElementRenderer, ElementRenderers } from '../../markdown/render/elementRenderer.ts'
import { desktopShell } from '../../platform/desktopShell.ts'
import { answerElements } from './answerElements.tsx'
import { localPathFromHref } from './localPathFromHref.ts'

/** On the agent's own computer, links to files open the system's file manager. */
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

/** Without syntax highlighting: agents show a lot of code, and most of it only in passing. */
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

/** Renderers for the elements of agents' answers. */
export const agentElements: ElementRenderers = { ...answerElements, a: renderLink, pre: renderCode }
