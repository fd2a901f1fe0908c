import { useTranslation } from '../../texts/useTranslation.ts'
import { FinderField, type FinderViewProps } from './FinderField.tsx'

export const FinderGrid = (props: FinderViewProps) => <FinderField look="grid" {...props} />

export const FinderList = (props: FinderViewProps) => (
  <FinderField look="list" header={<ListHeader />} {...props} />
)

function ListHeader() {
  const { t } = useTranslation()
  return (
    <div aria-hidden="true" className="finder-header finder-columns">
      <span>{t('name')}</span>
      <span>{t('type')}</span>
      <span className="text-end">{t('size')}</span>
      <span className="text-end">{t('modified')}</span>
    </div>
  )
}
