import { IconlyFlatIcon } from '../../../ui/icons/IconlyFlatIcon.tsx'

/** Stands in the place of a formula that is still to be written. */
export const NoFormula = ({ text }: { text: string }) => (
  <>
    <IconlyFlatIcon name="equation" width="1.1em" /> {text}
  </>
)
