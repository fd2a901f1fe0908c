type NoticeTone = 'neutral' | 'info' | 'success' | 'warning' | 'danger'

/** A short message that stays until it is dismissed. */
export interface Notice {
  /** The history has one entry for each id. */
  id: string
  title?: string
  message: string
  tone: NoticeTone
  /** Who raised it: "system" or "admin". */
  source: string
  actionLabel?: string
  createdAt: string
  /** Only in the history. */
  dismissedAt?: string
}

export const noticeTones: Record<NoticeTone, { icon: string }> = {
  neutral: { icon: 'tabler:bell' },
  info: { icon: 'tabler:info-circle' },
  success: { icon: 'tabler:info-circle' },
  warning: { icon: 'tabler:alert-circle' },
  danger: { icon: 'tabler:alert-triangle' },
}
