import { createContext, type ReactNode, use, useId } from 'react'

const LabelId = createContext<string | undefined>(undefined)

/** Items under a common title. Both disappear with the last item in sight. */
export function InlineComboboxGroup({ children }: { children: ReactNode }) {
  const id = useId()
  return (
    <LabelId value={id}>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset belongs to forms */}
      <div role="group" aria-labelledby={id} className="command-group">
        {children}
      </div>
    </LabelId>
  )
}

export const InlineComboboxGroupLabel = ({ children }: { children: ReactNode }) => (
  <div id={use(LabelId)} className="command-heading">
    {children}
  </div>
)
