import { type ReactNode, type Ref, useEffectEvent, useLayoutEffect, useRef } from 'react'
import { startOfText } from '../../contracts/startOfText.ts'
import { typedSince } from '../../platform/typedSince.ts'
import { type NodeOf, type RemotePage, styleProps } from './RemotePage.ts'
import { truncateUtf8 } from './truncateUtf8.ts'

interface Props<Node> {
  node: Node
  page: RemotePage
}

type TextNode = NodeOf<'text-field' | 'text-area' | 'markdown-editor'>

const longestText = 4000
const longestMarkdown = 131_072

/** Returns the attributes that connect a control with the message below it. */
function controlProps({ id, error, description, disabled }: TextNode | NodeOf<'select'>, page: RemotePage) {
  const controlId = page.idPrefix + id
  const hasMessage = Boolean(error || description)
  return {
    id: controlId,
    disabled,
    'aria-invalid': error ? true : undefined,
    'aria-describedby': hasMessage ? `${controlId}--message` : undefined,
  }
}

interface FieldProps extends Props<TextNode | NodeOf<'select'>> {
  ref?: Ref<HTMLLabelElement>
  isRequired?: boolean
  children: ReactNode
}

function RemoteField({ ref, node, page, isRequired = false, children }: FieldProps) {
  const { label, error, description } = node
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the control is one of the children
    <label
      ref={ref}
      {...styleProps(node)}
      className={
        node.type === 'markdown-editor'
          ? 'quenzo-remote-field quenzo-remote-markdown-editor'
          : 'quenzo-remote-field'
      }
    >
      <span className="quenzo-remote-label">
        {label}
        {isRequired && <span aria-hidden="true">{'\u2009*'}</span>}
      </span>
      {children}
      {(error || description) && (
        <span
          id={`${page.idPrefix}${node.id}--message`}
          className="quenzo-remote-field-message"
          data-error={error ? 'true' : undefined}
        >
          {error || description}
        </span>
      )}
    </label>
  )
}

/** The parent of a focused field that is being replaced, and what was typed there since the press that replaced it. */
let former: { place: Element; typed: string } | undefined

/**
 * Apps empty a field by replacing it with a new one, which may come late. The new one takes over the focus and the words that
 * were typed meanwhile, so that people can type on.
 */
function useFormerFocus(revision: number, onType: (text: string) => void) {
  const label = useRef<HTMLLabelElement>(null)
  /** What the field held at the first press that the App has not answered yet. */
  const sent = useRef('')
  // biome-ignore lint/correctness/useExhaustiveDependencies: with each page, the App has answered
  useLayoutEffect(() => {
    sent.current = ''
  }, [revision])
  const takeOver = useEffectEvent(onType)
  useLayoutEffect(() => {
    const field = label.current
    const place = field?.parentElement
    if (!place) return
    const input = field.control instanceof HTMLInputElement ? field.control : undefined
    if (place === former?.place) {
      field.control?.focus()
      if (input && former.typed) {
        input.value = former.typed
        takeOver(former.typed)
      }
      // In a form that starts over, the first field gets the focus, not the last.
      former = undefined
    }
    const remember = ({ target }: Event) => {
      if (input && target instanceof Element && target.closest('button')) sent.current ||= input.value
    }
    place.addEventListener('click', remember)
    return () => {
      place.removeEventListener('click', remember)
      if (!field.contains(document.activeElement)) return
      former = { place, typed: input && sent.current ? typedSince(sent.current, input.value) : '' }
      // The new field is mounted before this.
      queueMicrotask(() => {
        former = undefined
      })
    }
  }, [])
  return label
}

/** A text field that keeps the typed text when the App renders again. */
export function RemoteTextField({ node, page }: Props<TextNode>) {
  const isMarkdown = node.type === 'markdown-editor'
  function tell(text: string) {
    const value = isMarkdown ? truncateUtf8(text, longestMarkdown) : startOfText(text, longestText)
    page.emit(node, { eventId: node.onChange, name: 'change', value })
  }
  const label = useFormerFocus(page.revision, tell)
  const props = {
    ...controlProps(node, page),
    defaultValue: node.value,
    placeholder: node.placeholder,
    required: node.required,
    maxLength: isMarkdown ? longestMarkdown : longestText,
    onChange: ({ target }: { target: { value: string } }) => tell(target.value),
  }
  return (
    <RemoteField ref={label} node={node} page={page} isRequired={node.required}>
      {node.type === 'text-field' && <input type="text" {...props} />}
      {node.type === 'text-area' && <textarea {...props} />}
      {isMarkdown && <textarea rows={18} spellCheck {...props} />}
    </RemoteField>
  )
}

export function RemoteSelect({ node, page }: Props<NodeOf<'select'>>) {
  return (
    <RemoteField node={node} page={page}>
      <select
        {...controlProps(node, page)}
        defaultValue={node.value}
        onChange={({ target }) =>
          page.emit(node, { eventId: node.onChange, name: 'change', value: target.value })
        }
      >
        {node.options.map(({ value, label, disabled }) => (
          <option key={value} value={value} disabled={disabled}>
            {label}
          </option>
        ))}
      </select>
    </RemoteField>
  )
}

export function RemoteCheckbox({ node, page }: Props<NodeOf<'checkbox'>>) {
  const { id, label, checked, description, disabled, onChange } = node
  return (
    <div {...styleProps(node)} className="quenzo-remote-checkbox-field">
      <label className="checkbox">
        <input
          type="checkbox"
          id={page.idPrefix + id}
          defaultChecked={checked}
          disabled={disabled}
          onChange={({ target }) =>
            page.emit(node, { eventId: onChange, name: 'change', value: target.checked })
          }
        />
        <span>{label}</span>
      </label>
      {description && <span className="quenzo-remote-field-message">{description}</span>}
    </div>
  )
}
