import { element } from '../../sdk/element.ts'
import { openExternal, secrets } from '../../sdk/view.ts'
import { newPassword } from './newPassword.ts'
import { button, copy, failure, field } from './parts.ts'
import { picturePart } from './picturePart.ts'
import { t } from './texts.ts'
import { type Entry, EntrySaver, type Payload, readSettings, setPicture } from './vault.ts'

interface EntryPageOptions {
  isNew: boolean
  onBack: () => void
}

/** An entry with all its fields. Each letter is saved at once. */
export async function entryPage(entry: Entry, { isNew, onBack }: EntryPageOptions): Promise<Node[]> {
  const [{ payload, version }, settings] = await Promise.all([
    secrets.reveal<Entry & { payload: Payload }>(entry.id),
    readSettings(),
  ])
  const state = element('span', { className: 'state', role: 'status' })
  const notices = element('div', { className: 'notices' })
  const report = (error: unknown, retry: () => void) => notices.replaceChildren(failure(error, retry))
  let isUnsaved = false
  const saver = new EntrySaver({ ...entry, version }, (progress) => {
    if (isUnsaved) notices.replaceChildren()
    isUnsaved = progress instanceof Error
    state.textContent = progress instanceof Error ? '' : t(progress)
    if (progress instanceof Error) report(progress, () => saver.retry())
  })

  const current: Payload = { title: '', url: '', notes: '', ...payload }
  function edit<Field extends HTMLInputElement | HTMLTextAreaElement>(
    input: Field,
    name: keyof Payload,
    most: number,
  ) {
    input.value = current[name] ?? ''
    input.maxLength = most
    input.autocomplete = 'off'
    input.spellcheck = name === 'notes'
    input.oninput = () => {
      current[name] = input.value
      saver.save({ ...current })
    }
    return input
  }

  const name = edit(element('input', { placeholder: t('name-example') }), 'title', 200)
  const username = edit(element('input', { autocapitalize: 'off' }), 'username', 1000)
  const url = edit(element('input', { type: 'url', placeholder: 'https://' }), 'url', 2048)

  const picture = await picturePart(entry.id, report)
  let hasPicture = false
  // Chosen, but perhaps not uploaded yet.
  picture.addEventListener('change', () => {
    hasPicture = true
  })
  // Once the page is shown, which follows at once.
  if (isNew) setTimeout(() => name.focus())

  return [
    element(
      'div',
      { className: 'bar' },
      button(t('back'), { icon: 'back', variant: 'ghost', onClick: leave }),
      state,
    ),
    notices,
    field(t('name'), name),
    field(t('username'), username, button(t('copy'), { onClick: (event) => copy(event, username.value) })),
    passwordField(edit(element('input', { className: 'password' }), 'password', 10_000), settings),
    field(
      t('website'),
      url,
      button(t('open'), {
        onClick: () => openExternal(/^https?:/.test(url.value) ? url.value : `https://${url.value}`),
      }),
    ),
    field(t('notes'), edit(element('textarea'), 'notes', 10_000)),
    picture,
    sharePart(entry.id, report),
    element('div', {}, deleteButton(remove)),
  ]

  /** Nobody wants to find an entry that was never filled in. */
  function isBlank() {
    const { title, username: name, password, url: address, notes } = current
    return isNew && !(title || name || password || address || notes || hasPicture)
  }

  async function leave() {
    if (isBlank()) return remove()
    // Who has read that something failed may leave. A failure that comes only now would be missed.
    const hasReadFailure = isUnsaved
    await saver.latestVersion()
    if (hasReadFailure || !isUnsaved) onBack()
  }

  async function remove() {
    try {
      await secrets.trash(entry.id, await saver.latestVersion())
      // The entry is gone: to try all of it again would fail for ever.
      await setPicture(entry.id, undefined).catch(() => undefined)
      onBack()
    } catch (error) {
      report(error, remove)
    }
  }
}

function passwordField(
  input: HTMLInputElement,
  { hideAfter, length }: Awaited<ReturnType<typeof readSettings>>,
) {
  let timer: ReturnType<typeof setTimeout>
  const toggle = button('', { onClick: () => show(input.type === 'password') })
  function show(isShown: boolean) {
    clearTimeout(timer)
    input.type = isShown ? 'text' : 'password'
    toggle.textContent = t(isShown ? 'hide' : 'show')
    if (isShown) timer = setTimeout(() => show(false), hideAfter * 1000)
  }
  show(false)
  // The browser would offer to keep it as well.
  input.autocomplete = 'new-password'
  const make = button(t('make'), {
    onClick() {
      input.value = newPassword(length)
      input.dispatchEvent(new Event('input'))
      show(true)
    },
  })
  const copyIt = button(t('copy'), { onClick: (event) => copy(event, input.value) })
  return field(t('password'), input, toggle, copyIt, make)
}

type Report = (error: unknown, retry: () => void) => void

function sharePart(entryId: string, report: Report) {
  const part = element('div', { className: 'field' })
  async function share() {
    try {
      const { url } = await secrets.share<{ url: string }>(entryId)
      const link = element('input', { value: url, readOnly: true })
      const row = field(t('link'), link, button(t('copy'), { onClick: (event) => copy(event, url) }))
      part.replaceChildren(row, element('small', {}, t('share-hint')))
    } catch (error) {
      report(error, share)
    }
  }
  part.append(
    element('div', {}, button(t('share'), { onClick: share })),
    element('small', {}, t('share-hint')),
  )
  return part
}

/** Asks by changing its own words: a sandbox shows no dialogs. */
function deleteButton(onDelete: () => void) {
  const created = button(t('delete'), {
    onClick() {
      if (created.dataset.variant === 'danger') return onDelete()
      created.dataset.variant = 'danger'
      created.textContent = t('delete-sure')
      setTimeout(() => {
        delete created.dataset.variant
        created.textContent = t('delete')
      }, 4000)
    },
  })
  return created
}
