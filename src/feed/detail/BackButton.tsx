import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Button } from '../../ui/controls/Button.tsx'
import { IconlyFlatIcon } from '../../ui/icons/IconlyFlatIcon.tsx'

/** The router's key of the history entry that the application was opened at. */
const firstEntry = 'default'

/** Leads to where the reader came from: applications on a phone's home screen have no such button of their own. */
export function BackButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { key } = useLocation()
  const leave = () => void (key === firstEntry ? navigate('/all') : navigate(-1))
  return (
    <Button
      size="sm"
      variant="ghost"
      startContent={<IconlyFlatIcon name="arrow-left" width={18} />}
      onClick={leave}
    >
      {t('back')}
    </Button>
  )
}
