import { useState } from 'react'
import { GooFilter } from './GooFilter.tsx'
import { circleStyle, useFilterId } from './liquidStyle.ts'

const options = ['Focus', 'Flow', 'Float']

/** Chosen neighbours melt into one shape. */
export function MergeFieldDemo() {
  const filter = useFilterId('choice-')
  const [chosen, setChosen] = useState(['Flow'])
  const isChosen = (option: string) => chosen.includes(option)
  const toggle = (option: string) =>
    setChosen(options.filter((other) => (other === option ? !isChosen(other) : isChosen(other))))
  return (
    <div className="lab-merge">
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out over the drawing */}
      <div role="group" aria-label="Liquid multi-select">
        <svg viewBox="0 0 300 82" aria-hidden="true">
          <GooFilter id={filter} />
          <g className="lab-goo" filter={`url(#${filter})`}>
            {options.map((option, index) => (
              <circle
                key={option}
                r={43}
                style={circleStyle(54 + 96 * index, 41, isChosen(option) ? 1 : 0, index * 0.025)}
              />
            ))}
          </g>
        </svg>
        {options.map((option) => (
          <button key={option} type="button" aria-pressed={isChosen(option)} onClick={() => toggle(option)}>
            {option}
          </button>
        ))}
      </div>
      <small>{chosen.join(' + ') || 'Nothing selected'}</small>
    </div>
  )
}
