import { observer } from 'mobx-react-lite'
import { type KeyboardEvent, useId, useState } from 'react'
import { cardLengthThresholds } from '../../stores/notes/cardSize.ts'
import { succeedsWithToast } from '../../stores/notes/runWithToast.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { userSettings } from '../../stores/user/userSettings.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { useLeaveField } from '../useLeaveField.ts'
import { CardThresholdPreview } from './CardThresholdPreview.tsx'

/** Text lengths from which cards are collapsed or shown as articles. */
export const CardThresholds = observer(function CardThresholds() {
  const { t } = useTranslation()
  const config = userSettings.value
  const stored = {
    collapse: String(config?.textCollapseLength ?? 300),
    article: String(config?.articleLengthThreshold ?? config?.textFoldLength ?? 1000),
  }
  /** What differs until it is saved: another window may change the other length. After a failure it stays, for another try. */
  const [typed, setTyped] = useState<Partial<typeof stored>>({})
  const { collapse, article } = { ...stored, ...typed }
  const lengths = cardLengthThresholds(collapse || undefined, article || undefined)

  function saveCardThresholds() {
    const next: typeof typed = {}
    if (String(lengths.collapse) !== stored.collapse) next.collapse = String(lengths.collapse)
    if (String(lengths.article) !== stored.article) next.article = String(lengths.article)
    setTyped(next)
    if (!next.collapse && !next.article) return
    // In parallel: between two successive saves, the second field would be reset to its old value.
    const saving = Promise.all([
      next.collapse && saveSetting('textCollapseLength', lengths.collapse),
      next.article && saveSetting('articleLengthThreshold', lengths.article),
    ])
    void succeedsWithToast(saving, { autoAlert: false }).then(
      (isSaved) => isSaved && setTyped((current) => (current === next ? {} : current)),
    )
  }
  const saveOnLeaving = useLeaveField(saveCardThresholds)
  const saveOnEnter = ({ key }: KeyboardEvent) => {
    if (key === 'Enter') saveCardThresholds()
  }

  const hintId = useId()
  const unit = (count: number) => <span className="pe-3 text-muted text-xs">{t('chars', { count })}</span>
  return (
    <>
      <div className="thresholds">
        <div>
          <TextField
            type="number"
            min={1}
            max={Math.max(1, lengths.article - 100)}
            label={t('collapse-threshold')}
            value={collapse}
            trailing={unit(lengths.collapse)}
            aria-describedby={`${hintId}-collapse`}
            onChange={({ target }) => setTyped({ ...typed, collapse: target.value })}
            onBlur={saveOnLeaving}
            onKeyDown={saveOnEnter}
          />
          <p id={`${hintId}-collapse`} className="threshold-hint">
            {t('collapse-threshold-description')}
          </p>
        </div>
        <div>
          <TextField
            type="number"
            min={lengths.collapse + 100}
            label={t('article-threshold')}
            value={article}
            trailing={unit(lengths.article)}
            aria-describedby={`${hintId}-article`}
            onChange={({ target }) => setTyped({ ...typed, article: target.value })}
            onBlur={saveOnLeaving}
            onKeyDown={saveOnEnter}
          />
          <p id={`${hintId}-article`} className="threshold-hint">
            {t('article-threshold-description')}
          </p>
        </div>
      </div>
      <CardThresholdPreview collapseLength={lengths.collapse} articleLength={lengths.article} />
    </>
  )
})
