import { createElement, type KeyboardEvent } from 'react'
import type { RemoteViewNode } from '../../contracts/apps/remoteView/remoteNodes.ts'
import { isForInputMethod } from '../../platform/inputMethod.ts'
import { LoadingIcon } from '../../ui/controls/loading/LoadingIcon.tsx'
import { AppIcon } from './AppIcon.tsx'
import { RemoteCheckbox, RemoteSelect, RemoteTextField } from './RemoteFields.tsx'
import { iconResourceId, type NodeOf, type RemotePage, styleProps } from './RemotePage.ts'
import { safeImageUrl } from './safeImageUrl.ts'

interface RemoteNodeProps<Node extends RemoteViewNode = RemoteViewNode> {
  node: Node
  page: RemotePage
}

const flag = (isSet: boolean | undefined) => (isSet ? 'true' : undefined)

const spinnerSizes = { sm: 14, md: 16, lg: 24 }

/** Renders a node of an App's page. */
export function RemoteNode({ node, page }: RemoteNodeProps) {
  const style = styleProps(node)
  switch (node.type) {
    case 'stack':
    case 'inline':
      return (
        // biome-ignore lint/a11y/noStaticElementInteractions: a shortcut to the button inside
        <div
          {...style}
          onKeyDown={isFieldWithButton(node) ? pressButton : undefined}
          className={`quenzo-remote-${node.type}`}
          data-ui-gap={node.gap}
          data-ui-padding={node.padding}
          data-ui-align={node.align}
          data-ui-justify={node.justify}
          data-ui-wrap={flag(node.wrap)}
        >
          <RemoteChildren node={node} page={page} />
        </div>
      )
    case 'grid':
      return (
        <div
          {...style}
          className="quenzo-remote-grid"
          data-ui-columns={node.columns ?? 1}
          data-ui-gap={node.gap}
        >
          <RemoteChildren node={node} page={page} />
        </div>
      )
    case 'text':
      return (
        <p
          {...style}
          className="quenzo-remote-text"
          data-ui-variant={node.variant ?? 'body'}
          data-ui-tone={node.tone ?? 'default'}
          data-ui-truncate={flag(node.truncate)}
        >
          {node.text}
        </p>
      )
    case 'heading':
      return createElement(`h${node.level}`, { ...style, className: 'quenzo-remote-heading' }, node.text)
    case 'button':
      return <RemoteButton node={node} page={page} />
    case 'icon':
      return (
        <span {...style} className="quenzo-remote-icon-frame">
          <AppIcon
            resource={page.resolveResource(iconResourceId(node.icon), 'icon')}
            size={node.size}
            label={node.label}
          />
        </span>
      )
    case 'text-field':
    case 'text-area':
      return <RemoteTextField node={node} page={page} />
    case 'markdown-editor':
      // Each revision brings its own text.
      return <RemoteTextField key={page.revision} node={node} page={page} />
    case 'select':
      return <RemoteSelect node={node} page={page} />
    case 'checkbox':
      return <RemoteCheckbox node={node} page={page} />
    case 'badge':
      return (
        <span {...style} className="quenzo-remote-badge" data-ui-tone={node.tone ?? 'neutral'}>
          {node.text}
        </span>
      )
    case 'callout':
      return (
        <section
          {...style}
          className="quenzo-remote-callout"
          data-ui-tone={node.tone ?? 'info'}
          role={node.tone === 'danger' ? 'alert' : 'status'}
        >
          <strong>{node.title}</strong>
          {node.body && <p>{node.body}</p>}
        </section>
      )
    case 'divider':
      return <hr {...style} className="quenzo-remote-divider" />
    case 'spinner':
      return (
        <span {...style} className="quenzo-remote-status" role="status" aria-label={node.label}>
          <LoadingIcon size={spinnerSizes[node.size ?? 'md']} />
        </span>
      )
    case 'image':
      return <RemoteImage node={node} page={page} />
  }
}

const RemoteChildren = ({
  node,
  page,
}: RemoteNodeProps<NodeOf<'grid'> | Extract<RemoteViewNode, { gap?: unknown }>>) =>
  node.children.map((child) => <RemoteNode key={child.id} node={child} page={page} />)

/** A button such as "Remove" is no answer to Enter. */
const isFieldWithButton = ({ type, children }: NodeOf<'stack' | 'inline'>) =>
  type === 'inline' &&
  children.length === 2 &&
  children.some((child) => child.type === 'text-field') &&
  children.some((child) => child.type === 'button' && (child.variant ?? 'primary') === 'primary')

/**
 * Makes Enter in a field press the button beside it, as in a form. Not an actual form: a row that gets a third part would
 * become another element, and its field would lose the typed text.
 */
function pressButton({ key, target, currentTarget, nativeEvent }: KeyboardEvent) {
  if (key !== 'Enter' || !(target instanceof HTMLInputElement) || isForInputMethod(nativeEvent)) return
  currentTarget.querySelector('button')?.click()
}

function RemoteButton({ node, page }: RemoteNodeProps<NodeOf<'button'>>) {
  const { variant = 'primary', loading: isLoading, icon } = node
  return (
    <button
      type="button"
      {...styleProps(node)}
      className="button quenzo-remote-button"
      data-variant={variant}
      data-ui-variant={variant}
      disabled={node.disabled || isLoading}
      aria-busy={isLoading || undefined}
      onClick={() => page.emit(node, { eventId: node.onPress, name: 'press' })}
    >
      {isLoading ? (
        <LoadingIcon size={16} />
      ) : (
        icon && <AppIcon resource={page.resolveResource(iconResourceId(icon), 'icon')} size="sm" />
      )}
      {node.label}
    </button>
  )
}

function RemoteImage({ node, page }: RemoteNodeProps<NodeOf<'image'>>) {
  const { resourceId, alt, fit = 'contain', aspect } = node
  const url = safeImageUrl(page.resolveResource(resourceId, 'image'))
  if (!url) {
    return (
      <span {...styleProps(node)} className="quenzo-remote-resource-missing" role="img" aria-label={alt} />
    )
  }
  return (
    <img
      {...styleProps(node)}
      className="quenzo-remote-image"
      src={url}
      alt={alt}
      data-ui-fit={fit}
      data-ui-aspect={aspect}
      draggable={false}
    />
  )
}
