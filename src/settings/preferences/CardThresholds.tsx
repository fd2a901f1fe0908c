import { observer } from 'mobx-react-lite'
import { type KeyboardEvent, useEffect, useId, useState } from 'react'
import { cardLengthThresholds } from '../../stores/notes/cardSize.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { runWithToast } from '../../stores/notes/runWithToast.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { useLeaveField } from '../useLeaveField.ts'
import { CardThresholdPreview } from './CardThresholdPreview.tsx'

/** Text lengths from which cards are collapsed or shown as articles. */
export const CardThresholds = observer(function CardThresholds() {
  const { t } = useTranslation()
  const config = RootStore.Get(QuenzoStore).config.value
  const stored = {
    collapse: String(config?.textCollapseLength ?? 300),
    article: String(config?.articleLengthThreshold ?? config?.textFoldLength ?? 1000),
  }
  const [collapse, setCollapse] = useState(stored.collapse)
  const [article, setArticle] = useState(stored.article)
  useEffect(() => {
    setCollapse(stored.collapse)
    setArticle(stored.article)
  }, [stored.collapse, stored.article])
  const lengths = cardLengthThresholds(collapse, article || undefined)

  function saveCardThresholds() {
    setCollapse(String(lengths.collapse))
    setArticle(String(lengths.article))
    if (stored.collapse === String(lengths.collapse) && stored.article === String(lengths.article)) return
    // In parallel: between two successive saves, the second field would be reset to its old value.
    const saving = Promise.all([
      saveSetting('textCollapseLength', lengths.collapse),
      saveSetting('articleLengthThreshold', lengths.article),
    ])
    void runWithToast(saving, { autoAlert: false })
  }
  const saveOnLeaving = useLeaveField(saveCardThresholds)
  const saveOnEnter = ({ key }: KeyboardEvent) => {
    if (key === 'Enter') saveCardThresholds()
  }

  const hintId = useId()
  const unit = <span className="pe-3 text-muted text-xs">{t('chars')}</span>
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
            trailing={unit}
            aria-describedby={`${hintId}-collapse`}
            onChange={({ target }) => setCollapse(target.value)}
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
            trailing={unit}
            aria-describedby={`${hintId}-article`}
            onChange={({ target }) => setArticle(target.value)}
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
