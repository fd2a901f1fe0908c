import { findsAll } from '../../../src/contracts/searchable.ts'
import { element } from '../../sdk/element.ts'
import { guardDoubleClicks } from '../../sdk/guardDoubleClicks.ts'
import { secrets, storage } from '../../sdk/view.ts'
import { entryPage } from './entryPage.ts'
import { button, failure, field, iconButton } from './parts.ts'
import { t } from './texts.ts'
import { type Entry, readSettings, type Settings, saveWaiting, settings } from './vault.ts'

const main = document.querySelector('main')

/** How the page is loaded that people have asked for last. */
let latest: unknown

/** Shows a page when it is there, or what went wrong. A late one doesn't replace what people have opened since. */
async function show(load: () => Promise<Node[]>) {
  latest = load
  await saveWaiting()
  const parts = await load().catch((error) => [failure(error, () => show(load))])
  if (latest !== load) return
  main?.replaceChildren(...parts)
  scrollTo(0, 0)
}

function showEntry(id?: string) {
  // People may have opened another entry while this one was being saved or deleted.
  const onBack = () => latest === load && show(listPage)
  const load = () => entryPage({ id, onBack })
  return show(load)
}

const nameOf = ({ title, username }: Entry) => title || username || t('untitled')

const entryRow = (entry: Entry) =>
  element(
    'li',
    {},
    element(
      'button',
      { type: 'button', onclick: () => showEntry(entry.id) },
      element('span', { className: 'letter', ariaHidden: 'true' }, [...nameOf(entry)][0]?.toUpperCase()),
      element(
        'span',
        { className: 'names' },
        element('strong', {}, nameOf(entry)),
        element('small', {}, entry.username || entry.url || ' '),
      ),
    ),
  )

async function listPage(): Promise<Node[]> {
  const { items } = await secrets.list<{ items: Entry[] }>()
  const rows = element('ul', { className: 'entries' })
  const none = element('p', { className: 'empty' }, t('none-found'))
  const search = element('input', { type: 'search', placeholder: t('search'), ariaLabel: t('search') })
  search.oninput = () => {
    const found = items.filter(({ title = '', username = '', url = '' }) =>
      findsAll(search.value.trim(), { in: [title, username, url] }),
    )
    rows.replaceChildren(...found.map(entryRow))
    none.hidden = found.length > 0
  }
  search.dispatchEvent(new Event('input'))
  const bar = element(
    'div',
    { className: 'bar' },
    items.length > 0 && search,
    button(t('add'), { icon: 'plus', variant: 'primary', onClick: () => showEntry() }),
    iconButton(t('settings'), 'settings', () => show(settingsPage)),
  )
  if (items.length > 0) return [bar, rows, none]
  const empty = element(
    'div',
    { className: 'empty' },
    element('h2', {}, t('empty')),
    element('p', {}, t('empty-hint')),
  )
  return [bar, empty]
}

const report = (error: unknown) => main?.prepend(failure(error, () => show(listPage)))

async function settingsPage(): Promise<Node[]> {
  await readSettings()
  const choice = (name: keyof Settings, label: string, choices: [number, string][]) => {
    const select = element(
      'select',
      {},
      ...choices.map(([value, text]) => element('option', { value: String(value) }, text)),
    )
    select.value = String(settings[name])
    select.onchange = () => {
      settings[name] = Number(select.value)
      storage.set('settings', settings).catch(report)
    }
    return field(label, select)
  }
  return [
    element(
      'div',
      { className: 'bar' },
      button(t('back'), { icon: 'back', variant: 'ghost', onClick: () => show(listPage) }),
    ),
    choice(
      'hideAfter',
      t('hide-after'),
      [10, 30, 120].map((seconds) => [seconds, t('seconds', seconds)]),
    ),
    choice(
      'length',
      t('length'),
      [12, 20, 32].map((length) => [length, t('characters', length)]),
    ),
  ]
}

guardDoubleClicks()
void readSettings().catch(() => undefined)
void show(listPage)
