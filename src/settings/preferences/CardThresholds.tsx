import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { cardLengthThresholds } from '../../stores/notes/cardSize.ts'
import { QuenzoStore } from '../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { saveSetting } from '../../stores/user/saveSetting.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { TextField } from '../../ui/controls/fields/TextField.tsx'
import { CardThresholdPreview } from './CardThresholdPreview.tsx'

/** From which lengths on cards fold their text, or show an article's cover. */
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

  async function saveCardThresholds() {
    setCollapse(String(lengths.collapse))
    setArticle(String(lengths.article))
    if (stored.collapse === String(lengths.collapse) && stored.article === String(lengths.article)) return
    try {
      await saveSetting('textCollapseLength', lengths.collapse)
      await saveSetting('articleLengthThreshold', lengths.article)
    } catch (error) {
      console.error('Failed to save card thresholds', error)
    }
  }

  const unit = <span className="pe-3 text-muted text-xs">{t('chars')}</span>
  return (
    <>
      <div className="thresholds">
        <TextField
          type="number"
          min={1}
          max={Math.max(1, lengths.article - 100)}
          label={t('collapse-threshold')}
          value={collapse}
          trailing={unit}
          title={t('collapse-threshold-description')}
          onChange={({ target }) => setCollapse(target.value)}
          onBlur={() => void saveCardThresholds()}
        />
        <TextField
          type="number"
          min={lengths.collapse + 100}
          label={t('article-threshold')}
          value={article}
          trailing={unit}
          title={t('article-threshold-description')}
          onChange={({ target }) => setArticle(target.value)}
          onBlur={() => void saveCardThresholds()}
        />
      </div>
      <CardThresholdPreview collapseLength={lengths.collapse} articleLength={lengths.article} />
    </>
  )
})
