import type { ReactNode } from 'react'
import { useTranslation } from '../../texts/useTranslation.ts'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'
import { todoDeadline } from './todoDeadline.ts'

const colours = {
  'no-deadline': 'text-success',
  normal: 'text-success',
  warning: 'text-warning',
  expired: 'text-danger',
}

interface TodoLabelProps {
  expireAt: unknown
  children: ReactNode
}

/** Says of a card that it shows a to-do, and how much time is left for it. */
export function TodoLabel({ expireAt, children }: TodoLabelProps) {
  const { t } = useTranslation()
  const { status, remaining } = todoDeadline(expireAt)
  const colour = colours[status]
  return (
    <>
      <IconlyFlatIcon name="check" width={12} className={colour} />
      {t('todo')}
      {remaining && <span className={colour}> · {t(remaining.key, { count: remaining.count })}</span>}
      {children}
    </>
  )
}
