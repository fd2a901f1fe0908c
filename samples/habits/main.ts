import { atIntervals } from '../sdk/atIntervals.ts'
import { newId } from '../sdk/newId.ts'
import { type App, type Entity, runApp } from '../sdk/runApp.ts'
import { type Habit, toggleDay } from './habit.ts'
import { habitPage, habitsPerPage, listPage } from './pages.ts'

/** Each name has a key of its own: sent again after a lost answer, the habit is there once. */
interface Draft {
  name: string
  key: string
}

/** Keeps the page and the records together. Each change shows at once, and is saved right after. */
class HabitsApp {
  readonly #app: App
  #habits: Entity<Habit>[] = []
  /** Where each page of the list begins. */
  #cursors: (string | undefined)[] = [undefined]
  #page = 0
  #openId: string | undefined
  #draft: Draft = { name: '', key: newId() }
  #drafts = 0
  #hasFailed = false
  #steps: Promise<unknown> = Promise.resolve()
  /** The ids of habits whose changes are not saved yet. */
  readonly #unsaved = new Set<string>()
  readonly #saveSoon = atIntervals(200, () => this.#try(() => this.#save()))

  constructor(app: App) {
    this.#app = app
  }

  #query(page: number) {
    return this.#app.query<Habit>({
      typeKey: 'habit',
      sort: { field: 'createdAt', direction: 'desc' },
      limit: habitsPerPage,
      cursor: this.#cursors[page],
    })
  }

  async start() {
    const { launchEntityId } = this.#app
    this.#openId = launchEntityId
    await this.open(launchEntityId ? await this.#pageOf(launchEntityId) : 0)
  }

  /** The page of the list that holds a habit, or the first one if the habit is gone. */
  async #pageOf(id: string) {
    for (let page = 0; ; page++) {
      const { items, nextCursor } = await this.#query(page)
      if (items.some((habit) => habit.id === id)) return page
      if (!nextCursor) return 0
      this.#cursors[page + 1] = nextCursor
    }
  }

  async open(page = 0) {
    await this.#save()
    const { items, nextCursor } = await this.#query(page)
    this.#habits = items
    this.#page = page
    this.#cursors[page + 1] = nextCursor ?? undefined
    await this.#draw()
  }

  /** Saves again what did not arrive. A habit that has changed elsewhere meanwhile stays as it is there. */
  async #retry() {
    const { items } = await this.#query(this.#page)
    for (const { id, version } of this.#habits) {
      if (items.find((other) => other.id === id)?.version !== version) this.#unsaved.delete(id)
    }
    await this.open(this.#page)
  }

  async #draw() {
    const { t, render } = this.#app
    const habit = this.#habits.find(({ id }) => id === this.#openId)
    await render({
      type: 'stack',
      gap: 'lg',
      padding: 'md',
      children: [
        this.#hasFailed && { type: 'callout', tone: 'danger', title: t('failed'), body: t('failed-hint') },
        this.#hasFailed && {
          type: 'button',
          label: t('retry'),
          variant: 'secondary',
          style: { alignSelf: 'start' },
          onPress: () => this.#try(() => this.#retry()),
        },
        ...(habit ? this.#habitPage(habit) : this.#listPage()),
      ],
    })
  }

  #listPage() {
    return listPage(this.#app, {
      habits: this.#habits,
      page: this.#page,
      hasOlder: this.#cursors[this.#page + 1] !== undefined,
      draftId: `new-habit.${this.#drafts}`,
      onDraft: (name) => {
        this.#draft = { name, key: newId() }
      },
      onAdd: () => {
        // People may type the next one before this one's turn comes.
        const draft = this.#draft
        return this.#try(() => this.#add(draft))
      },
      onToggle: (habit, day) => this.#change(habit.id, (data) => toggleDay(data, day)),
      onOpen: ({ id }) => this.#show(id),
      onTurn: (page) => this.#try(() => this.open(page)),
    })
  }

  #habitPage(habit: Entity<Habit>) {
    return habitPage(this.#app, {
      habit,
      onChange: (change) => this.#change(habit.id, change),
      onToggle: ({ id }, day) => this.#change(id, (data) => toggleDay(data, day)),
      onDelete: () => this.#try(() => this.#delete(habit.id)),
      onBack: () => this.#show(undefined),
    })
  }

  #show(id: string | undefined) {
    this.#openId = id
    return this.#draw()
  }

  async #add(draft: Draft) {
    const name = draft.name.trim().slice(0, 80)
    if (!name) return
    await this.#app.create<Habit>('habit', { name, goal: 7, days: [] }, draft.key)
    // People may have typed on meanwhile.
    if (this.#draft === draft) {
      this.#draft = { name: '', key: newId() }
      this.#drafts++
    }
    this.#cursors = [undefined]
    await this.open()
  }

  #replace(habit: Entity<Habit>) {
    this.#habits = this.#habits.map((other) => (other.id === habit.id ? habit : other))
  }

  #change(id: string, change: (habit: Habit) => Habit) {
    const habit = this.#habits.find((other) => other.id === id)
    if (!habit) return
    this.#replace({ ...habit, data: change(habit.data) })
    this.#unsaved.add(id)
    void this.#draw()
    void this.#saveSoon()
  }

  async #save() {
    for (const id of [...this.#unsaved]) {
      const habit = this.#habits.find((other) => other.id === id)
      this.#unsaved.delete(id)
      if (!habit) continue
      const { version } = await this.#app.update(habit, habit.data).catch((error) => {
        this.#unsaved.add(id)
        throw error
      })
      // It may have changed again meanwhile.
      const latest = this.#habits.find((other) => other.id === id)
      if (latest) this.#replace({ ...latest, version })
    }
  }

  async #delete(id: string) {
    const habit = this.#habits.find((other) => other.id === id)
    if (!habit || !(await this.#app.confirm('delete-sure'))) return
    await this.#save()
    await this.#app.trash(this.#habits.find((other) => other.id === id) ?? habit)
    this.#openId = undefined
    // If its answer was lost, its name still stands in the field, and another one with it would be taken for the deleted one.
    this.#draft = { ...this.#draft, key: newId() }
    await this.open(this.#page)
  }

  /** Runs one step after the other, and says so when one has failed. */
  #try(step: () => Promise<unknown>) {
    this.#steps = this.#steps.then(step).then(
      () => this.#report(false),
      () => this.#report(true),
    )
    return this.#steps
  }

  async #report(hasFailed: boolean) {
    if (hasFailed === this.#hasFailed) return
    this.#hasFailed = hasFailed
    if (!navigator.onLine) void whenOnline().then(() => this.#try(() => this.#retry()))
    await this.#draw()
  }
}

/** Not every browser tells workers that the connection is back. */
async function whenOnline() {
  while (!navigator.onLine) await new Promise((resolve) => setTimeout(resolve, 500))
}

runApp({ open: (app) => new HabitsApp(app).start() })
