import type { AppNode } from '../sdk/nodes.ts'
import type { App, Entity } from '../sdk/runApp.ts'
import { countWeek, dayBefore, type Habit, nameFrom } from './habit.ts'

/** A page of the host holds 128 nodes. */
export const habitsPerPage = 12

interface ListPage {
  habits: Entity<Habit>[]
  /** The names of new habits that are not saved yet. */
  added: string[]
  page: number
  hasOlder: boolean
  /** Changes with each new habit, so that the field begins empty again. */
  draftId: string
  onDraft: (name: string) => void
  onAdd: () => void
  onMark: (habit: Entity<Habit>, day: string, isMarked: boolean) => void
  onOpen: (habit: Entity<Habit>) => void
  onTurn: (page: number) => void
}

function habitCard({ t }: App, habit: Entity<Habit>, { onMark, onOpen }: ListPage): AppNode {
  const { id, data } = habit
  const today = dayBefore(new Date())
  const isDone = data.days.includes(today)
  return {
    type: 'inline',
    id: `habit.${id}`,
    align: 'center',
    justify: 'between',
    wrap: true,
    gap: 'md',
    padding: 'md',
    style: { background: 'color.surface', radius: 'lg' },
    children: [
      {
        type: 'stack',
        gap: 'xs',
        children: [
          { type: 'heading', level: 2, text: data.name },
          {
            type: 'text',
            variant: 'caption',
            tone: countWeek(data, new Date()) >= data.goal ? 'success' : 'muted',
            text: t('week', { done: countWeek(data, new Date()), goal: data.goal }),
          },
        ],
      },
      {
        type: 'inline',
        gap: 'sm',
        children: [
          {
            type: 'button',
            label: t(isDone ? 'done' : 'mark'),
            variant: isDone ? 'primary' : 'secondary',
            ...(isDone && { icon: 'custom:check' }),
            onPress: () => onMark(habit, today, !isDone),
          },
          { type: 'button', label: t('details'), variant: 'ghost', onPress: () => onOpen(habit) },
        ],
      },
    ],
  }
}

const pageTurner = ({ t }: App, { page, hasOlder, onTurn }: ListPage): AppNode => ({
  type: 'inline',
  justify: 'between',
  children: [
    page > 0 && { type: 'button', label: t('newer'), variant: 'ghost', onPress: () => onTurn(page - 1) },
    hasOlder && { type: 'button', label: t('older'), variant: 'ghost', onPress: () => onTurn(page + 1) },
  ],
})

export function listPage(app: App, props: ListPage): (AppNode | false)[] {
  const { t } = app
  const { habits, added, page, hasOlder, draftId, onDraft, onAdd } = props
  const today = dayBefore(new Date())
  const done = habits.filter(({ data }) => data.days.includes(today)).length
  return [
    {
      type: 'inline',
      align: 'center',
      justify: 'between',
      wrap: true,
      gap: 'sm',
      children: [
        {
          type: 'inline',
          align: 'center',
          gap: 'sm',
          children: [
            {
              type: 'icon',
              icon: 'custom:habits',
              decorative: true,
              size: 'lg',
              style: { color: 'color.primary' },
            },
            { type: 'heading', level: 1, text: t('title') },
          ],
        },
        // It would leave out the habits of other pages.
        habits.length > 0 &&
          page === 0 &&
          !hasOlder && {
            type: 'badge',
            text: t('today', { done, all: habits.length }),
            tone: done === habits.length ? 'success' : 'neutral',
          },
      ],
    },
    {
      type: 'inline',
      align: 'end',
      gap: 'sm',
      children: [
        {
          type: 'text-field',
          id: draftId,
          label: t('new'),
          placeholder: t('new-example'),
          value: '',
          onChange: onDraft,
          style: { width: 'fill' },
        },
        { type: 'button', label: t('add'), icon: 'custom:plus', onPress: onAdd },
      ],
    },
    added.length > 0 && { type: 'text', tone: 'muted', text: added.join(', ').slice(0, 1000) },
    ...(habits.length === 0 && added.length === 0 && page === 0
      ? [{ type: 'callout' as const, title: t('empty'), body: t('empty-hint') }]
      : []),
    ...habits.map((habit) => habitCard(app, habit, props)),
    ...(page > 0 || hasOlder ? [pageTurner(app, props)] : []),
  ]
}

interface HabitPage {
  habit: Entity<Habit>
  onChange: (change: (habit: Habit) => Habit) => void
  onMark: (habit: Entity<Habit>, day: string, isMarked: boolean) => void
  onDelete: () => void
  onBack: () => void
}

const daysShown = 14

export function habitPage({ t, locale }: App, props: HabitPage): AppNode[] {
  const { habit, onChange, onMark, onDelete, onBack } = props
  const { id, data } = habit
  const format = new Intl.DateTimeFormat(locale, { weekday: 'short', day: 'numeric', timeZone: 'UTC' })
  const days = Array.from({ length: daysShown }, (_, index) => dayBefore(new Date(), daysShown - 1 - index))
  const goals = [1, 2, 3, 4, 5, 6, 7].map((count) => ({
    value: String(count),
    label: count === 7 ? t('goal-daily') : t(count === 1 ? 'goal-day' : 'goal-days', { count }),
  }))
  return [
    {
      type: 'button',
      label: t('back'),
      icon: 'custom:back',
      variant: 'ghost',
      onPress: onBack,
      style: { alignSelf: 'start' },
    },
    { type: 'heading', level: 1, text: data.name },
    {
      type: 'text-field',
      id: `name.${id}`,
      label: t('name'),
      value: data.name,
      required: true,
      onChange: (name) => onChange((latest) => ({ ...latest, name: nameFrom(name) || latest.name })),
    },
    {
      type: 'select',
      id: `goal.${id}`,
      label: t('goal'),
      value: String(data.goal),
      options: goals,
      onChange: (goal) => onChange((latest) => ({ ...latest, goal: Number(goal) })),
    },
    { type: 'heading', level: 2, text: t('recent') },
    { type: 'text', text: t('recent-hint'), tone: 'muted', variant: 'caption' },
    {
      type: 'inline',
      wrap: true,
      gap: 'sm',
      children: days.map((day) => ({
        type: 'button',
        label: format.format(new Date(day)),
        variant: data.days.includes(day) ? 'primary' : 'secondary',
        ...(data.days.includes(day) && { icon: 'custom:check' }),
        onPress: () => onMark(habit, day, !data.days.includes(day)),
      })),
    },
    { type: 'divider' },
    {
      type: 'button',
      label: t('delete'),
      variant: 'danger',
      onPress: onDelete,
      style: { alignSelf: 'start' },
    },
  ]
}
