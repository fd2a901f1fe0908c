import './codex.css'
import { type CSSProperties, useRef, useState } from 'react'
import type { CompanionAdoption, SpeciesId } from '../../contracts/companion/companion.ts'
import { type TextPair, textIn } from '../../texts/textPair.ts'
import { type ElementId, elementStyles } from '../catalogue/elementStyles.ts'
import { type LocalizedSpecies, localizedSpecies } from '../catalogue/localizedSpecies.ts'
import { CompanionMedia } from '../media/CompanionMedia.tsx'
import { ElementChip, ElementLabel } from './ElementChip.tsx'
import { statusOf } from './growthOf.ts'
import { SpeciesDetail } from './SpeciesDetail.tsx'
import { useDragScroll } from './useDragScroll.ts'

interface CompanionCodexProps {
  /** The tag of the language. */
  locale: string
  adoptions: readonly CompanionAdoption[]
  /** The species to show first. */
  initialId?: SpeciesId
  ownerName: string
  canAdopt: boolean
  pending: boolean
  onAdopt: (speciesId: SpeciesId) => void
  onSetActive: (adoptionId: string) => void
}

const ranks = ['growing', 'paused', 'complete', undefined] as const

const stamps: Record<'growing' | 'paused' | 'complete', TextPair> = {
  growing: { en: 'Growing', zh: '养成中' },
  paused: { en: 'Paused', zh: '已暂停' },
  complete: { en: 'Complete', zh: '领养完成' },
}

const elements = Object.keys(elementStyles) as ElementId[]

/** The collection of all species. */
export function CompanionCodex({ locale, adoptions, initialId, ...detail }: CompanionCodexProps) {
  const species = localizedSpecies(locale)
  const [selectedId, select] = useState(initialId ?? adoptions.find(({ active }) => active)?.speciesId)
  const [level, setLevel] = useState(1)
  const [element, setElement] = useState<ElementId>()
  const detailPane = useRef<HTMLElement>(null)
  const adoptionOf = (id: SpeciesId) => adoptions.find(({ speciesId }) => speciesId === id)
  const rankOf = ({ id }: LocalizedSpecies) => ranks.indexOf(statusOf(adoptionOf(id)))

  function show(id: SpeciesId) {
    select(id)
    setLevel(1)
    detailPane.current?.scrollTo(0, 0)
  }

  const [first] = species
  const selected = species.find(({ id }) => id === selectedId) ?? first
  const listed = species
    .filter((one) => !element || one.element === element)
    .sort((one, other) => rankOf(one) - rankOf(other))
  return (
    <div className="codex">
      <div className="codex-index">
        <ElementFilter locale={locale} chosen={element} onChoose={setElement} />
        <ul className="codex-list">
          {listed.map((one) => (
            <li key={one.id}>
              <SpeciesEntry
                locale={locale}
                species={one}
                adoption={adoptionOf(one.id)}
                isSelected={one === selected}
                onSelect={() => show(one.id)}
              />
            </li>
          ))}
        </ul>
      </div>
      {selected && (
        <SpeciesDetail
          ref={detailPane}
          locale={locale}
          species={selected}
          adoption={adoptionOf(selected.id)}
          level={level}
          onLevelChange={setLevel}
          {...detail}
        />
      )}
    </div>
  )
}

interface ElementFilterProps {
  locale: string
  /** Undefined for all. */
  chosen?: ElementId
  onChoose: (element?: ElementId) => void
}

function ElementFilter({ locale, chosen, onChoose }: ElementFilterProps) {
  const text = textIn(locale)
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset can't scroll
    <div
      className="codex-filter"
      role="group"
      aria-label={text({ en: 'Elements', zh: '属性' })}
      {...useDragScroll()}
    >
      <button
        type="button"
        className="element-chip"
        aria-pressed={!chosen}
        style={{ '--element': '#7ECDA6' } as CSSProperties}
        onClick={() => onChoose(undefined)}
      >
        {text({ en: 'All', zh: '全部' })}
      </button>
      {elements.map((element) => (
        <button
          key={element}
          type="button"
          className="element-chip"
          aria-pressed={element === chosen}
          style={{ '--element': elementStyles[element].colour } as CSSProperties}
          onClick={() => onChoose(element)}
        >
          <ElementLabel element={element} locale={locale} />
        </button>
      ))}
    </div>
  )
}

interface SpeciesEntryProps {
  locale: string
  species: LocalizedSpecies
  adoption?: CompanionAdoption
  isSelected: boolean
  onSelect: () => void
}

function SpeciesEntry({ locale, species, adoption, isSelected, onSelect }: SpeciesEntryProps) {
  const { id, index, name, element, forms } = species
  const status = statusOf(adoption)
  return (
    <button
      type="button"
      className="codex-entry"
      aria-pressed={isSelected}
      data-status={status ?? 'new'}
      onClick={onSelect}
    >
      <CompanionMedia speciesId={id} form={1} alt="" animate={false} loading="eager" />
      <span className="codex-entry-text">
        <span className="codex-entry-head">
          <small>{index}</small>
          <b>{name}</b>
          <ElementChip element={element} locale={locale} />
        </span>
        <span className="codex-entry-line">{forms[0]?.description}</span>
      </span>
      {status && <span className="codex-stamp">{textIn(locale)(stamps[status])}</span>}
    </button>
  )
}
