import './BlockErrorBoundary.css'
import { ElementApi, NodeApi, type RenderElementProps, type TElement } from 'platejs'
import { Component, type ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'

interface Props {
  attributes: RenderElementProps['attributes']
  element: TElement
  /** A new value, when the block has changed, renders it again. */
  resetKey: unknown
  children: ReactNode
}

interface State {
  errorId?: string
  retryCount: 0 | 1
}

/** Shows an error in place of a block that fails to render, so that the rest of the note stays usable. */
export class BlockErrorBoundary extends Component<Props, State> {
  override state: State = { retryCount: 0 }
  private retry: number | undefined

  static getDerivedStateFromError(error: unknown): Partial<State> {
    return { errorId: blockErrorId(describe(error)) }
  }

  override componentDidUpdate(before: Props, { errorId }: State) {
    // Only for an error from before this change, since the change itself may have caused a new one.
    if (errorId && this.state.errorId && before.resetKey !== this.props.resetKey) {
      this.setState({ errorId: undefined, retryCount: 0 })
    }
  }

  override componentDidCatch(error: unknown) {
    const { element } = this.props
    console.error(
      `[editor-block:${blockErrorId(describe(error))}] Failed to render ${typeOf(element)}.`,
      error,
    )
    if (this.state.retryCount > 0) return
    this.retry = window.setTimeout(() => this.setState({ errorId: undefined, retryCount: 1 }))
  }

  override componentWillUnmount() {
    window.clearTimeout(this.retry)
  }

  override render() {
    const { attributes, element, children } = this.props
    const { errorId } = this.state
    if (!errorId) return children
    return <BrokenBlock attributes={attributes} element={element} errorId={errorId} />
  }
}

function plainText(element: TElement): string {
  try {
    return ElementApi.isElement(element) ? NodeApi.string(element).trim().slice(0, 500) : ''
  } catch {
    return ''
  }
}

function BrokenBlock({
  attributes,
  element,
  errorId,
}: Pick<Props, 'attributes' | 'element'> & { errorId: string }) {
  const { t } = useTranslation()
  const text = plainText(element)
  return (
    <div
      {...attributes}
      contentEditable={false}
      role="alert"
      data-editor-block-error={errorId}
      className="broken-block"
    >
      <p>
        {t('editor-block-render-error', 'This block could not be displayed.')}{' '}
        <code>{`${typeOf(element)} · ${errorId}`}</code>
      </p>
      {text && <pre className="broken-text">{text}</pre>}
    </div>
  )
}

const describe = (error: unknown) =>
  error instanceof Error ? `${error.name}:${error.message}` : String(error)

const typeOf = ({ type }: TElement) => type || 'unknown'

/** A short hash of an error, which the error box and the console show: the same failure always has the same id. */
export function blockErrorId(text: string): string {
  let hash = 2166136261
  for (let index = 0; index < text.length; index++) {
    hash = Math.imul(hash ^ text.charCodeAt(index), 16777619)
  }
  return `EB-${(hash >>> 0).toString(36).toUpperCase()}`
}
