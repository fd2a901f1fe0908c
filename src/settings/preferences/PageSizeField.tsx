import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { clamp } from '../../platform/clamp.ts'
import { pageSizeState } from '../../stores/state/PromisePageState.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { withListDefaults } from '../../transport/notes/noteListQuery.ts'
import { TextField } from '../../ui/controls/fields/TextField.tsx'

/** What lists load until people choose a number. */
const shownSize = () =>
  pageSizeState.value === pageSizeState.default ? withListDefaults({}).limit : pageSizeState.value

/** Shows the raw input until blur: clamping while typing would turn "50" into "10" and then "100". */
export const PageSizeField = observer(function PageSizeField() {
  const { t } = useTranslation()
  const [typed, setTyped] = useState<string>()
  return (
    <TextField
      type="number"
      min={10}
      max={100}
      className="w-24"
      aria-label={t('page-size')}
      value={typed ?? String(shownSize())}
      onChange={({ target }) => {
        setTyped(target.value)
        const size = Math.round(Number(target.value))
        if (target.value && Number.isFinite(size)) pageSizeState.save(clamp(size, 10, 100))
      }}
      onBlur={() => setTyped(undefined)}
    />
  )
})
