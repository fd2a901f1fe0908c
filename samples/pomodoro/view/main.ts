import { element } from '../../sdk/element.ts'
import { guardDoubleClicks } from '../../sdk/guardDoubleClicks.ts'
import { notifications, state, storage } from '../../sdk/view.ts'
import { chime } from './chime.ts'
import again from './icons/again.svg?raw'
import minus from './icons/minus.svg?raw'
import pause from './icons/pause.svg?raw'
import play from './icons/play.svg?raw'
import plus from './icons/plus.svg?raw'
import skip from './icons/skip.svg?raw'
import { t } from './texts.ts'
import {
  changeLength,
  isSame,
  isUntouched,
  leftAt,
  lengthOf,
  newTimer,
  next,
  roundsBeforeRest,
  startOver,
  type Timer,
  toggle,
} from './timer.ts'

let timer = newTimer
/** The last one that is known to be stored. */
let saved = newTimer
/** The last one that could not be stored, as far as is known: its answer may have been lost. */
let unanswered: Timer | undefined

const button = (className: string, onclick: () => void) =>
  element('button', { type: 'button', className, onclick, data: { size: 'icon', variant: 'ghost' } })

function label(target: HTMLButtonElement, text: string, icon: string) {
  // Only when it changes: the timer draws itself several times a second.
  if (target.ariaLabel === text) return
  target.ariaLabel = text
  target.title = text
  target.innerHTML = icon
}

const phase = element('h1')
const time = element('p', { className: 'time', role: 'timer' })
const rounds = element('p', { className: 'rounds', role: 'img' })
const ring = element('template', {
  innerHTML: `<svg class="ring" viewBox="0 0 120 120" aria-hidden="true">
    <circle cx="60" cy="60" r="56" /><circle cx="60" cy="60" r="56" pathLength="1" /></svg>`,
}).content
const elapsed = ring.querySelector<SVGCircleElement>('circle:last-of-type')
const failure = element('p', { className: 'failure', role: 'alert', hidden: true }, t('failed'))

const left = button('side', () => change(isUntouched(timer) ? changeLength(timer, -1) : startOver(timer)))
const main = button('main', () => change(toggle(timer, Date.now())))
const right = button('side', () => change(isUntouched(timer) ? changeLength(timer, 1) : next(timer, false)))

const clock = (milliseconds: number) => {
  const seconds = Math.ceil(milliseconds / 1000)
  return [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':')
}

function draw() {
  const remaining = leftAt(timer, Date.now())
  if (timer.endsAt !== undefined && remaining === 0) void finish()
  const isRunning = timer.endsAt !== undefined
  const isNew = isUntouched(timer)
  document.body.dataset.phase = timer.phase
  phase.textContent = t(timer.phase)
  time.textContent = clock(remaining)
  elapsed?.style.setProperty('stroke-dashoffset', String(1 - remaining / lengthOf(timer)))
  rounds.ariaLabel = t('rounds', timer.rounds)
  rounds.replaceChildren(
    ...Array.from({ length: roundsBeforeRest }, (_, index) =>
      element('i', { className: index < timer.rounds ? 'done' : '' }),
    ),
  )
  label(left, t(isNew ? 'shorter' : 'again'), isNew ? minus : again)
  label(main, t(isRunning ? 'pause' : 'start'), isRunning ? pause : play)
  label(right, t(isNew ? 'longer' : 'skip'), isNew ? plus : skip)
}

/** Lets the toolbar show that the timer runs. */
function report() {
  const isRunning = timer.endsAt !== undefined
  state(isRunning, isRunning ? `${t('title')}: ${t(timer.phase)}` : undefined)
}

let alarm: ReturnType<typeof setTimeout>

function show(shown: Timer) {
  timer = shown
  clearTimeout(alarm)
  // In a tab that people have left, the browser draws once a minute.
  if (timer.endsAt !== undefined) alarm = setTimeout(finish, leftAt(timer, Date.now()))
  draw()
  report()
}

/** Shows what is stored. */
function adopt(stored: Timer) {
  saved = stored
  unanswered = undefined
  failure.hidden = true
  show(stored)
}

const readStored = async (): Promise<Timer> => ({ ...newTimer, ...(await storage.get<Timer>('timer')) })

async function store(changed: Timer) {
  try {
    await storage.set('timer', changed)
  } catch (error) {
    // On a slow connection, the page may still be storing it, and answers this afterwards.
    const stored = await storage.get<Timer>('timer')
    if (!stored || !isSame(stored, changed)) throw error
  }
}

let saving = Promise.resolve()

function change(changed: Timer) {
  show(changed)
  saving = saving.then(save)
}

/** Stores what is shown, unless another window or device has changed the timer since this one has read it. */
async function save() {
  if (timer === saved) return
  const stored = await readStored().catch(() => saved)
  // A press on "Start" would begin anew what runs there already.
  if (![saved, unanswered].some((own) => own && isSame(stored, own))) return adopt(stored)
  const changed = timer
  try {
    await store(changed)
    saved = changed
    unanswered = undefined
    failure.hidden = true
  } catch {
    unanswered = changed
    failure.hidden = false
  }
}

/** The timer as other windows and devices have left it. A change that could not be stored is newer. */
async function readLatest(): Promise<Timer> {
  const stored = await readStored().catch(() => timer)
  return timer === saved ? stored : timer
}

async function refresh() {
  const shown = timer
  const latest = await readLatest()
  if (timer === shown && !isSame(latest, timer)) adopt(latest)
}

/** Milliseconds after which nobody wants to hear of an end any more. */
const longestDelay = 60_000

/** The timer whose end is being handled. */
let ended: Timer | undefined

async function finish() {
  if (ended === timer) return
  ended = timer
  const over = next(timer, true)
  const latest = await readLatest()
  if (ended !== timer) return
  // It was paused elsewhere. One that has just ended there rings here too: people may only hear this one.
  if (!isSame(latest, timer) && !isSame(latest, over)) return adopt(latest)
  const { phase, minutes, endsAt = 0 } = timer
  change(over)
  // The device was asleep.
  if (Date.now() - endsAt > longestDelay) return
  const wasWork = phase === 'focus'
  chime(!wasWork)
  const title = t(wasWork ? 'focus-over' : 'break-over')
  const body = wasWork ? t('focus-over-hint', minutes.focus) : t('break-over-hint')
  // People may have forbidden it. They hear the sound.
  notifications.show({ title, body }).catch(() => undefined)
}

const page = document.querySelector('main')

/** Nothing can be pressed before: the first press would replace what is stored. */
async function begin() {
  let stored: Timer
  try {
    stored = await readStored()
  } catch {
    failure.hidden = false
    setTimeout(begin, 1000)
    return
  }
  failure.hidden = true
  page?.prepend(
    element('div', { className: 'dial' }, ring, element('div', {}, phase, time, rounds)),
    element('div', { className: 'controls' }, left, main, right),
  )
  saved = stored
  // It ended while nobody was looking.
  if (stored.endsAt !== undefined && stored.endsAt <= Date.now()) change(next(stored, true))
  else show(stored)
  setInterval(draw, 250)
  document.addEventListener('visibilitychange', () => document.hidden || refresh())
  addEventListener('quenzo:mode', refresh)
}

page?.append(failure)
guardDoubleClicks()
void begin()
