import { useState } from 'react'
import { cardSizeClass } from '../../stores/notes/cardSize.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Slider } from '../../ui/controls/fields/Slider.tsx'

interface CardThresholdPreviewProps {
  /** In characters, as `cardLengthThresholds` returns them. */
  collapseLength: number
  articleLength: number
}

/** Previews the layout of a card for an adjustable text length. */
export function CardThresholdPreview({ collapseLength, articleLength }: CardThresholdPreviewProps) {
  const { t } = useTranslation()
  const longest = Math.max(articleLength + 500, 1200)
  const [wanted, setWanted] = useState(collapseLength)
  if (wanted > longest) setWanted(longest)
  const length = Math.min(wanted, longest)
  const form = cardSizeClass(length, collapseLength, articleLength)
  const forms = [
    {
      form: 'normal',
      name: t('normal-card'),
      range: `< ${collapseLength}`,
      start: Math.max(1, collapseLength - 1),
    },
    {
      form: 'collapsed',
      name: t('collapsed-card'),
      range: `${collapseLength}–${articleLength - 1}`,
      start: collapseLength,
    },
    { form: 'article', name: t('article-card'), range: `≥ ${articleLength}`, start: articleLength },
  ]

  return (
    <div className="threshold-preview">
      <div className="flex items-center justify-between gap-3">
        <div>
          <div className="font-medium">{t('interactive-preview')}</div>
          <div className="text-muted text-xs tabular-nums">
            {length} {t('chars', { count: length })}
          </div>
        </div>
        <span className="threshold-badge">{forms.find((one) => one.form === form)?.name}</span>
      </div>
      <div className="threshold-forms">
        {forms.map(({ form: own, name, range, start }) => (
          <button key={own} type="button" aria-pressed={own === form} onClick={() => setWanted(start)}>
            <span>{name}</span>
            <span dir="ltr" className="text-muted text-xs tabular-nums">
              {range}
            </span>
          </button>
        ))}
      </div>
      <div aria-hidden="true" className="threshold-card" data-form={form}>
        {form === 'article' && <i className="threshold-cover" />}
        {Array.from({ length: { normal: 3, collapsed: 8, article: 2 }[form] }, (_, line) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the lines are all alike
          <i key={line} />
        ))}
        {form === 'collapsed' && <span>{t('show-more')}</span>}
      </div>
      <Slider label={t('preview-content-length')} value={length} min={1} max={longest} onChange={setWanted} />
    </div>
  )
}
