import { element } from '../../sdk/element.ts'
import { newId } from '../../sdk/newId.ts'
import { openExternal, secrets } from '../../sdk/view.ts'
import { newPassword } from './newPassword.ts'
import { button, copy, failure, field, notice } from './parts.ts'
import { picturePart } from './picturePart.ts'
import { t } from './texts.ts'
import { type Entry, EntrySaver, hasCode, type Payload, settings } from './vault.ts'

interface EntryPageOptions {
  /** A new entry has none. */
  id?: string
  onBack: () => void
}

/** An entry with all its fields. Each letter is saved at once, and the first one creates the entry. */
export async function entryPage({ id, onBack }: EntryPageOptions): Promise<Node[]> {
  const isNew = id === undefined
  const { payload, version } = isNew
    ? { payload: undefined, version: 0 }
    : await secrets.reveal<Entry & { payload: Payload }>(id)
  const state = element('span', { className: 'state', role: 'status' })
  const notices = element('div', { className: 'notices' })
  function say(words: HTMLElement) {
    notices.replaceChildren(words)
    // They would lie over the field in which people write.
    document.activeElement?.scrollIntoView({ block: 'nearest' })
  }
  function report(error: unknown, retry: () => void) {
    const failed = failure(error, () => {
      failed.remove()
      retry()
    })
    // The next try of its own has failed, too. Said again, it would scroll away from what people read.
    if (notices.textContent !== failed.textContent) say(failed)
  }
  let changesOnTheWay = 0
  function countChange(step: 1 | -1) {
    changesOnTheWay += step
    const hasFailed = notices.querySelector('button') !== null
    state.textContent = changesOnTheWay > 0 ? t('saving') : hasFailed ? '' : t('saved')
  }
  let isCopied = false
  let isUnsaved = false
  const saver = new EntrySaver(id ?? newId(), version, (progress) => {
    if (progress === 'copied') {
      isCopied = true
      isUnsaved = false
      return say(notice(t('second')))
    }
    if (isUnsaved && progress === 'saved') notices.replaceChildren()
    if (progress !== 'saving') isUnsaved = progress instanceof Error
    if (progress instanceof Error) report(progress, () => saver.retry())
    countChange(progress === 'saving' ? 1 : -1)
  })

  const current: Payload = { title: '', username: '', password: '', url: '', notes: '', ...payload }
  const save = () => saver.save({ ...current })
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
      save()
    }
    return input
  }

  const name = edit(element('input', { placeholder: t('name-example') }), 'title', 200)
  const username = edit(element('input', { autocapitalize: 'off' }), 'username', 1000)
  const url = edit(element('input', { type: 'url', placeholder: 'https://' }), 'url', 2048)

  let pictureChange: Promise<void> | undefined
  function changePicture(change: () => Promise<void>) {
    saver.create({ ...current })
    countChange(1)
    pictureChange = change()
      .catch((error) => report(error, () => changePicture(change)))
      .finally(() => countChange(-1))
  }
  const picture = picturePart(saver, { isNew, report, onChange: changePicture })
  let sharing = sharePart(share, report)
  /** Stands there while a link to the entry waits to be opened. */
  const withdrawal = element('div', { hidden: true }, button(t('withdraw'), { onClick: withdraw }))
  const findLinks = async () => (await secrets.shares<{ items: { id: string }[] }>(saver.id)).items
  if (!isNew) {
    const offerWithdrawal = () => (withdrawal.hidden = false)
    findLinks().then(
      ({ length }) => length > 0 && offerWithdrawal(),
      // An App that may not make links has made none.
      (error) => hasCode(error, 'CAPABILITY_DENIED') || offerWithdrawal(),
    )
  }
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
    passwordField(edit(element('input', { className: 'password' }), 'password', 10_000)),
    field(
      t('website'),
      url,
      button(t('open'), {
        onClick: () => openExternal(/^https?:/.test(url.value) ? url.value : `https://${url.value}`),
      }),
    ),
    field(t('notes'), edit(element('textarea'), 'notes', 10_000)),
    picture,
    sharing,
    withdrawal,
    element('div', {}, deleteButton(remove)),
  ]

  /** A link opens what is saved. */
  async function share() {
    saver.create({ ...current })
    await saver.latestVersion()
    if (isUnsaved) return
    withdrawal.hidden = false
    return secrets.share<{ url: string }>(saver.id)
  }

  async function withdraw() {
    try {
      for (const { id } of await findLinks()) {
        await secrets.revokeShare(id).catch((error) => {
          // Somebody has opened it meanwhile, or the button was pressed twice.
          if (!hasCode(error, 'SHARE_NOT_FOUND')) throw error
        })
      }
      withdrawal.hidden = true
      const former = sharing
      sharing = sharePart(share, report)
      former.replaceWith(sharing)
      say(notice(t('withdrawn')))
    } catch (error) {
      report(error, withdraw)
    }
  }

  /** Nobody wants to find an entry that was never filled in. */
  function isBlank() {
    const { title, username: name, password, url: address, notes } = current
    return isNew && !(title || name || password || address || notes || pictureChange)
  }

  async function leave() {
    if (isBlank()) return remove()
    // Who has read that something failed may leave. A failure that comes only now would be missed.
    const hasReadFailure = notices.hasChildNodes()
    await Promise.all([pictureChange, saver.latestVersion()])
    if (hasReadFailure || !notices.hasChildNodes()) onBack()
  }

  async function remove() {
    isCopied = false
    try {
      const latest = await saver.latestVersion()
      // The one that people wanted to delete is another one now, and a notice says so.
      if (isCopied) return
      if (latest > 0) await secrets.trash(saver.id, latest)
    } catch (error) {
      // It is deleted already, here with a lost answer, or elsewhere.
      if (!hasCode(error, 'SECRET_NOT_FOUND')) return report(error, remove)
    }
    saver.forget()
    onBack()
  }
}

function passwordField(input: HTMLInputElement) {
  let timer: ReturnType<typeof setTimeout>
  const toggle = button('', { onClick: () => show(input.type === 'password') })
  function show(isShown: boolean) {
    clearTimeout(timer)
    input.type = isShown ? 'text' : 'password'
    toggle.textContent = t(isShown ? 'hide' : 'show')
    if (isShown) timer = setTimeout(() => show(false), settings.hideAfter * 1000)
  }
  show(false)
  // The browser would offer to keep it as well.
  input.autocomplete = 'new-password'
  function replace(password: string) {
    input.value = password
    input.dispatchEvent(new Event('input'))
    show(true)
  }
  /** What "Undo" brings back, the last one first. The one that it replaces goes to the other end. */
  const others: string[] = []
  const undo = button(t('undo'), {
    onClick() {
      const last = others.pop() ?? ''
      others.unshift(input.value)
      replace(last)
    },
  })
  // In a row of its own: beside the others, it would come under the pointer of a double click.
  const undoRow = element('div', { hidden: true }, undo)
  const make = button(t('make'), {
    onClick({ detail }) {
      // Nobody has seen the one that the first half of a double click made.
      if (input.value && detail < 2) others.push(input.value)
      undoRow.hidden = others.length === 0
      replace(newPassword(settings.length))
    },
  })
  const copyIt = button(t('copy'), { onClick: (event) => copy(event, input.value) })
  const created = field(t('password'), input, toggle, copyIt, make)
  created.append(undoRow)
  return created
}

type Report = (error: unknown, retry: () => void) => void

function sharePart(onShare: () => Promise<{ url: string } | undefined>, report: Report) {
  const part = element('div', { className: 'field' })
  async function share() {
    try {
      const shared = await onShare()
      if (!shared) return
      const { url } = shared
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
