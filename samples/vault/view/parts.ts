import { element } from '../../sdk/element.ts'
import back from './icons/back.svg?raw'
import plus from './icons/plus.svg?raw'
import settings from './icons/settings.svg?raw'
import { t } from './texts.ts'

const icons = { back, plus, settings }

interface ButtonOptions {
  icon?: keyof typeof icons
  variant?: 'primary' | 'danger' | 'ghost'
  onClick: (event: MouseEvent) => void
}

const iconOf = (name: keyof typeof icons) => element('template', { innerHTML: icons[name] }).content

export const button = (label: string, { icon, variant, onClick }: ButtonOptions) =>
  element(
    'button',
    { type: 'button', onclick: onClick, ...(variant && { data: { variant } }) },
    icon && iconOf(icon),
    label,
  )

/** A button without words, for where room is scarce. */
export const iconButton = (label: string, icon: keyof typeof icons, onclick: () => void) =>
  element(
    'button',
    { type: 'button', ariaLabel: label, title: label, onclick, data: { variant: 'ghost', size: 'icon' } },
    iconOf(icon),
  )

let fields = 0

/** A field with its label above it, and buttons behind it. */
export function field(
  label: string,
  input: HTMLInputElement | HTMLTextAreaElement | HTMLSelectElement,
  ...buttons: Node[]
) {
  input.id = `field-${++fields}`
  return element(
    'div',
    { className: 'field' },
    element('label', { htmlFor: input.id }, label),
    buttons.length > 0 ? element('div', { className: 'field-row' }, input, ...buttons) : input,
  )
}

export const notice = (text: string, ...buttons: Node[]) =>
  element('div', { className: 'notice', role: 'alert' }, text, ...buttons)

/** Says what went wrong, with a way on. */
export function failure(error: unknown, onRetry: () => void) {
  const code = error instanceof Error ? error.message : ''
  // All of these fail again, however often they are tried.
  if (code === 'VERSION_CONFLICT') return notice(t('changed'))
  if (code === 'CAPABILITY_DENIED') return notice(t('denied'))
  if (code === 'STORAGE_FULL') return notice(t('full'))
  return notice(t('failed'), button(t('retry'), { onClick: onRetry }))
}

/** Copies by the oldest means, the only one that a sandbox leaves. */
export function copy({ currentTarget }: MouseEvent, text: string) {
  const source = element('textarea', { value: text })
  document.body.append(source)
  source.select()
  const isCopied = document.execCommand('copy')
  source.remove()
  if (!isCopied || !(currentTarget instanceof HTMLElement)) return
  currentTarget.focus()
  currentTarget.textContent = t('copied')
  setTimeout(() => {
    currentTarget.textContent = t('copy')
  }, 1500)
}
