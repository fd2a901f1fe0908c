import { atIntervals } from '../sdk/atIntervals.ts'
import { newId } from '../sdk/newId.ts'
import { type App, type Entity, runApp } from '../sdk/runApp.ts'
import { dayBefore, type Habit, markDay, nameFrom } from './habit.ts'
import { habitPage, habitsPerPage, listPage } from './pages.ts'

/** Made again on what another device has saved meanwhile, so it sets something and never toggles it. */
type Change = (habit: Habit) => Habit

/** Keeps the page and the records together. Each change shows at once, and is saved right after. */
class HabitsApp {
  readonly #app: App
  /** As the service has them. */
  #habits: Entity<Habit>[] = []
  /** Where each page of the list begins. */
  readonly #cursors: (string | undefined)[] = [undefined]
  #page = 0
  #openId: string | undefined
  #draft = ''
  #drafts = 0
  /** New habits that are not saved yet. Sent again with the same key after a lost answer, each is there once. */
  readonly #added: { name: string; key: string }[] = []
  /** Changes that are not saved yet, by the ids of their habits. */
  readonly #changes = new Map<string, Change[]>()
  #hasFailed = false
  #nextTry: ReturnType<typeof setTimeout> | undefined
  #steps: Promise<unknown> = Promise.resolve()
  readonly #saveSoon = atIntervals(200, () => this.#try(() => this.#save()))
  #drawnDay = dayBefore(new Date())

  constructor(app: App) {
    this.#app = app
    // A timer for midnight would be late after the device has slept.
    setInterval(() => this.#drawnDay !== dayBefore(new Date()) && this.#draw(), 1000)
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

  async open(page = 0): Promise<void> {
    await this.#save()
    const { items, nextCursor } = await this.#query(page)
    // Its last habit was deleted.
    if (items.length === 0 && page > 0) return this.open(page - 1)
    this.#habits = items
    this.#page = page
    this.#cursors[page + 1] = nextCursor ?? undefined
    await this.#draw()
  }

  /** Saves again what did not arrive. */
  readonly #retry = () => this.#try(() => this.open(this.#page))

  #withChanges(habit: Entity<Habit>): Entity<Habit> {
    const changes = this.#changes.get(habit.id) ?? []
    return { ...habit, data: changes.reduce((data, change) => change(data), habit.data) }
  }

  async #draw() {
    const { t, render } = this.#app
    this.#drawnDay = dayBefore(new Date())
    const habits = this.#habits.map((habit) => this.#withChanges(habit))
    const habit = habits.find(({ id }) => id === this.#openId)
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
          onPress: this.#retry,
        },
        ...(habit ? this.#habitPage(habit) : this.#listPage(habits)),
      ],
    })
  }

  #listPage(habits: Entity<Habit>[]) {
    return listPage(this.#app, {
      habits,
      added: this.#added.map(({ name }) => name),
      page: this.#page,
      hasOlder: this.#cursors[this.#page + 1] !== undefined,
      draftId: `new-habit.${this.#drafts}`,
      onDraft: (name) => {
        this.#draft = name
      },
      onAdd: () => this.#add(),
      onMark: (habit, day, isMarked) => {
        // After midnight, the button that people have read was about yesterday.
        if (day !== dayBefore(new Date())) return this.#draw()
        this.#change(habit.id, (data) => markDay(data, day, isMarked))
      },
      onOpen: ({ id }) => this.#show(id),
      onTurn: (page) => this.#try(() => this.open(page)),
    })
  }

  #habitPage(habit: Entity<Habit>) {
    return habitPage(this.#app, {
      habit,
      onChange: (change) => this.#change(habit.id, change),
      onMark: ({ id }, day, isMarked) => this.#change(id, (data) => markDay(data, day, isMarked)),
      onDelete: () => this.#try(() => this.#delete(habit.id)),
      onBack: () => this.#show(undefined),
    })
  }

  #show(id: string | undefined) {
    this.#openId = id
    return this.#draw()
  }

  #add() {
    const name = nameFrom(this.#draft)
    if (!name) return
    this.#added.push({ name, key: newId() })
    this.#draft = ''
    this.#drafts++
    void this.#draw()
    return this.#try(() => this.open())
  }

  #change(id: string, change: Change) {
    this.#changes.set(id, [...(this.#changes.get(id) ?? []), change])
    void this.#draw()
    void this.#saveSoon()
  }

  async #save() {
    for (const { name, key } of [...this.#added]) {
      await this.#app.create<Habit>('habit', { name, goal: 7, days: [] }, key)
      this.#added.shift()
    }
    for (const id of [...this.#changes.keys()]) await this.#saveChanges(id)
  }

  async #saveChanges(id: string) {
    const habit = this.#habits.find((other) => other.id === id) ?? (await this.#read(id))
    const count = this.#changes.get(id)?.length
    const saved = habit && (await this.#update(habit))
    // People may have gone on meanwhile.
    const rest = this.#changes.get(id)?.slice(count) ?? []
    if (rest.length > 0) this.#changes.set(id, rest)
    else this.#changes.delete(id)
    if (!saved) return
    this.#habits = this.#habits.flatMap((other) => (other.id !== id ? other : saved.trashedAt ? [] : saved))
    if (saved.version > habit.version + 1) void this.#draw()
  }

  /** If another device has changed the habit, the changes are made on what is there now. */
  async #update(habit: Entity<Habit>) {
    const save = (latest: Entity<Habit>) => this.#app.update(latest, this.#withChanges(latest).data)
    return save(habit).catch(async (error) => {
      const latest = await this.#read(habit.id)
      if (!latest || latest.version === habit.version) throw error
      return save(latest)
    })
  }

  /** A habit as the service has it by now, also if another device has deleted it. */
  async #read(id: string) {
    let cursor: string | undefined
    do {
      const page = await this.#app.query<Habit>({
        typeKey: 'habit',
        status: 'all',
        limit: habitsPerPage,
        cursor,
      })
      const habit = page.items.find((other) => other.id === id)
      if (habit) return habit
      cursor = page.nextCursor ?? undefined
    } while (cursor)
  }

  async #delete(id: string) {
    // What could not be saved before is tried again also if people keep the habit.
    if (!(await this.#app.confirm('delete-sure'))) return this.#save()
    await this.#save()
    const habit = await this.#read(id)
    if (habit && !habit.trashedAt) await this.#app.trash(habit)
    this.#openId = undefined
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
    clearTimeout(this.#nextTry)
    // The host ends an App that people have left, unless it tries again within three seconds.
    if (hasFailed) this.#nextTry = setTimeout(this.#retry, 1000)
    if (hasFailed === this.#hasFailed) return
    this.#hasFailed = hasFailed
    await this.#draw()
  }
}

runApp({ open: (app) => new HabitsApp(app).start() })
