import { type CSSProperties, useState } from 'react'
import type { MonthlyStats, WritingInsights } from '../../contracts/notes/analytics.ts'
import { formatNumber } from '../../texts/formatNumber.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'

const gradients = [
  '#FF6B6B, #4ECDC4, #45B7D1',
  '#08AEEA, #2AF598, #4FACFE',
  '#FF9A8B, #FF6A88, #FF99AC',
  '#A9C9FF, #FFBBEC, #F3A0F7',
  '#21D4FD, #2876F9, #B721FF',
  '#FEE140, #FA709A, #FF8177',
]

const shuffled = (colours: readonly string[]) =>
  colours
    .map((colour) => ({ colour, order: Math.random() }))
    .sort((a, b) => a.order - b.order)
    .map(({ colour }) => colour)

/** The figures of the chosen month, 0 without an answer. */
export function MonthlySummaryCards({ stats }: { stats: MonthlyStats | null }) {
  const { t } = useTranslation()
  const [colours] = useState(() => shuffled(gradients))
  const cards = [
    { label: 'note-count', value: stats?.noteCount, icon: 'ri:file-list-3-line' },
    { label: 'total-words', value: stats?.totalWords, icon: 'ri:file-text-line' },
    { label: 'max-daily-words', value: stats?.maxDailyWords, icon: 'ri:line-chart-line' },
    { label: 'active-days', value: stats?.activeDays, icon: 'ri:calendar-check-line' },
  ]
  return (
    <div className="stat-cards">
      {cards.map(({ label, value = 0, icon }, index) => (
        <StatCard key={label} label={t(label)} icon={icon} gradient={colours[index]}>
          <ChangingNumber value={value} delay={index * 100} />
        </StatCard>
      ))}
    </div>
  )
}

export function StreakCards({ insights: { streak, totals } }: { insights: WritingInsights }) {
  const { t } = useTranslation()
  const days = (count: number) => t('days-unit', { count })
  const cards = [
    { label: 'current-streak', value: streak.current, suffix: days(streak.current), icon: 'ri:fire-line' },
    { label: 'longest-streak', value: streak.longest, suffix: days(streak.longest), icon: 'ri:medal-line' },
    {
      label: 'total-active-days',
      value: streak.totalActiveDays,
      suffix: days(streak.totalActiveDays),
      icon: 'ri:calendar-2-line',
    },
    { label: 'total-notes', value: totals.notes, icon: 'ri:quill-pen-line' },
  ]
  return (
    <div className="stat-cards">
      {cards.map(({ label, value, suffix, icon }, index) => (
        <StatCard key={label} label={t(label)} icon={icon} gradient={gradients[index]} suffix={suffix}>
          {formatNumber(value)}
        </StatCard>
      ))}
    </div>
  )
}

/** Keeps the room of four cards until their figures have arrived. */
export const EmptyCards = () => (
  <div className="stat-cards" aria-hidden="true">
    {gradients.slice(0, 4).map((gradient) => (
      <StatCard key={gradient} label="&nbsp;" gradient={gradient}>
        &nbsp;
      </StatCard>
    ))}
  </div>
)

interface StatCardProps {
  label: string
  icon?: string
  gradient: string | undefined
  suffix?: string
  children: React.ReactNode
}

function StatCard({ label, icon, gradient, suffix, children }: StatCardProps) {
  const style: CSSProperties & { '--gradient': string } = {
    '--gradient': `linear-gradient(to right, ${gradient})`,
  }
  return (
    <section className="stat-card" style={style}>
      <h2 className="analytics-title">
        {icon && <Icon icon={icon} width={16} />}
        {label}
      </h2>
      <p>
        <span className="stat-number">{children}</span>
        {suffix && <span className="stat-suffix">{suffix}</span>}
      </p>
    </section>
  )
}

/** Animates a change: the old number leaves before the new one enters. */
function ChangingNumber({ value, delay }: { value: number; delay: number }) {
  const [shown, setShown] = useState(value)
  const isLeaving = shown !== value
  return (
    <span
      key={shown}
      className="changing-number"
      data-leaving={isLeaving || undefined}
      style={{ animationDelay: isLeaving ? undefined : `${delay}ms` }}
      onAnimationEnd={() => isLeaving && setShown(value)}
    >
      {formatNumber(shown)}
    </span>
  )
}
