/*
 * Shows one species with the form that the parent has selected. The optional adoption decides
 * which forms are locked, what the status line says and which button is offered. Selecting a form,
 * adopting and resuming all go out through callbacks, and the view changes when new props come
 * back. The only state held here is whether the keepsake card is open.
 */
import './detail.css'
import { type CSSProperties, type Ref, useState } from 'react'
import type { CompanionAdoption, SpeciesId } from '../../contracts/companion/companion.ts'
import { textIn } from '../../texts/textPair.ts'
import { Button } from '../../ui/controls/buttons/Button.tsx'
import type { LocalizedSpecies } from '../catalogue/localizedSpecies.ts'
import { companionMediaUrls } from '../catalogue/mediaUrls.ts'
import { CompanionMedia } from '../media/CompanionMedia.tsx'
import { attributeStyles } from './attributeStyles.ts'
import { ElementChip } from './ElementChip.tsx'
import { ExperienceBar } from './ExperienceBar.tsx'
import { statusOf } from './growthOf.ts'
import { KeepsakeView } from './KeepsakeView.tsx'
import { StatRadar } from './StatRadar.tsx'

/**
 * Extends AdoptionProps so that the whole props object can be spread into Adoption.
 */
interface SpeciesDetailProps extends AdoptionProps {
  ref: Ref<HTMLElement>
  /** Of the form that is shown. */
  level: number
  /**
   * Also called for locked forms, since their buttons stay enabled.
   */
  onLevelChange: (level: number) => void
  ownerName: string
}

interface AdoptionProps {
  locale: string
  species: LocalizedSpecies
  /**
   * Absent for a species that is not adopted. The experience bar is then left out, and only the
   * first form is unlocked.
   */
  adoption?: CompanionAdoption
  /**
   * Concerns new adoptions only. Resuming a paused one doesn't depend on it.
   */
  canAdopt: boolean
  /**
   * Puts the adopt or resume button into its loading state and changes its text.
   */
  pending: boolean
  /**
   * Takes the id of the species, because there is no adoption yet. onSetActive takes the id of the
   * existing adoption instead.
   */
  onAdopt: (speciesId: SpeciesId) => void
  onSetActive: (adoptionId: string) => void
}

/** Details of a species: its forms, its story, and the buttons to adopt or resume it. */
export function SpeciesDetail(props: SpeciesDetailProps) {
  const { ref, locale, species, adoption, level, onLevelChange, ownerName, canAdopt } = props
  const { id, index, element, formCount, stats, lore, forms } = species
  const text = textIn(locale)
  const [isCardOpen, setCardOpen] = useState(false)
  // A level that this species doesn't have falls back to its first form: level 9 among forms 1 to
  // 3 shows form 1.
  const form = forms.find((one) => one.level === level) ?? forms[0]
  // Reached only if the species has no forms at all. It has to stay below useState, because hooks
  // must run in the same order on each render.
  if (!form) return null

  // A form is locked if it lies above the adoption's current form. With currentForm 2, forms 1 and
  // 2 are open and form 3 is locked. The limit never drops below 1, so the first form is open even
  // without an adoption.
  const isLocked = (one: number) => one > Math.max(1, adoption?.currentForm ?? 1)
  // Replaces the name of a locked form in the pictures' alternative texts, so that screen readers
  // don't give it away. The visible names of locked forms are hidden from them for the same
  // reason.
  const silhouette = text({ en: 'Locked form silhouette', zh: '未解锁形态剪影' })
  // Adds up the attributes listed in attributeStyles, the same ones that the meters and the radar
  // show. Five stats of 60 give 300.
  const energy = attributeStyles.reduce((sum, attribute) => sum + stats[attribute.id], 0)
  return (
    <article ref={ref} className="codex-detail">
      <div
        className="codex-backdrop"
        style={{ backgroundImage: `url("${companionMediaUrls(id, 1).background}")` }}
      />
      <div className="codex-actions">
        <Button size="sm" onClick={() => setCardOpen(true)}>
          {text({ en: 'View card', zh: '查看卡片' })}
        </Button>
        <Adoption {...props} />
      </div>

      <div className="codex-portrait" data-locked={isLocked(form.level) || undefined}>
        <CompanionMedia
          key={`${id}-${form.level}`}
          speciesId={id}
          form={form.level}
          alt={isLocked(form.level) ? silhouette : form.name}
          animate={false}
          className={isLocked(form.level) ? 'is-locked' : undefined}
        />
      </div>

      <header className="codex-names">
        <small>No.{index}</small>
        <h3>
          {isLocked(form.level) ? (
            <>
              <span className="companion-locked-name" aria-hidden>
                {form.name}
              </span>
              <span className="sr-only">{text({ en: 'Locked form', zh: '未解锁形态' })}</span>
            </>
          ) : (
            form.name
          )}
        </h3>
        <span className="codex-forms-count" data-forms={formCount}>
          {text({ en: `${formCount} forms`, zh: `${formCount}阶` })}
        </span>
        <ElementChip element={element} locale={locale} />
        <span className="codex-origin">{text({ en: 'Origin', zh: '原世' })}</span>
      </header>

      <div className="codex-facts">
        <p>
          {text({ en: 'Total energy', zh: '综合能量' })} <b>{energy}</b>
        </p>
        {adoption ? (
          <p>
            {statusOf(adoption) === 'growing'
              ? text({ en: `Being raised by ${ownerName}`, zh: `正在被 ${ownerName} 领养` })
              : text({ en: `Adopted by ${ownerName}`, zh: `已被 ${ownerName} 领养` })}{' '}
            <b>{text({ en: `Level ${adoption.currentForm}`, zh: `等级 Lv.${adoption.currentForm}` })}</b>
          </p>
        ) : (
          <p>
            {text({ en: 'Not adopted', zh: '尚未领养' })}
            {!canAdopt && <> · {text({ en: 'Adoption is currently unavailable', zh: '暂时无法领养' })}</>}
          </p>
        )}
      </div>
      {adoption && <ExperienceBar locale={locale} adoption={adoption} />}

      <div className="codex-stats">
        <ul>
          {attributeStyles.map(({ id: attribute, label, colour }) => (
            <li key={attribute}>
              <span>{text(label)}</span>
              <span className="codex-meter">
                <i style={{ '--value': `${stats[attribute]}%`, '--colour': colour } as CSSProperties} />
              </span>
              <b>{stats[attribute]}</b>
            </li>
          ))}
        </ul>
        <StatRadar
          stats={attributeStyles.map((attribute) => stats[attribute.id])}
          labels={attributeStyles.map(({ label }) => text(label))}
        />
      </div>

      <section className="codex-story">
        <h4>{text({ en: 'Story', zh: '背景故事' })}</h4>
        <p>{lore}</p>
        {adoption && <small>{text({ en: 'Already met', zh: '已经与你相遇' })}</small>}
      </section>

      <section className="codex-forms">
        <h4>{text({ en: 'Forms', zh: '形态' })}</h4>
        <ul>
          {forms.map((one) => {
            // A locked form can still be selected, and the portrait then shows its silhouette. The
            // button's label gives the form's number instead of its name.
            const locked = isLocked(one.level)
            return (
              <li key={`${id}-${one.level}`}>
                <button
                  type="button"
                  aria-pressed={one === form}
                  aria-label={
                    locked
                      ? text({ en: `Form ${one.level}, locked`, zh: `第 ${one.level} 阶段，尚未解锁` })
                      : one.name
                  }
                  onClick={() => onLevelChange(one.level)}
                >
                  <CompanionMedia
                    speciesId={id}
                    form={one.level}
                    alt={locked ? silhouette : one.name}
                    animate={false}
                    className={locked ? 'is-locked' : undefined}
                  />
                  <span className={locked ? 'companion-locked-name' : undefined} aria-hidden={locked}>
                    {one.name}
                  </span>
                  <small>Lv.{one.level}</small>
                </button>
              </li>
            )
          })}
        </ul>
      </section>

      <KeepsakeView
        isOpen={isCardOpen}
        onClose={() => setCardOpen(false)}
        locale={locale}
        species={species}
        form={form}
      />
    </article>
  )
}

/** The button that adopts a species, or resumes a paused one. */
function Adoption({ locale, species, adoption, canAdopt, pending, onAdopt, onSetActive }: AdoptionProps) {
  const text = textIn(locale)
  // The active companion can be neither adopted nor resumed, so it gets no button.
  if (adoption?.active) return null
  if (adoption) {
    // The adoption exists but is not active. It is resumed by its own id, and canAdopt is not
    // consulted.
    return (
      <Button variant="primary" size="sm" isLoading={pending} onClick={() => onSetActive(adoption.id)}>
        {pending
          ? text({ en: 'Switching…', zh: '正在切换…' })
          : text({ en: 'Raise this one', zh: '切换养成' })}
      </Button>
    )
  }
  // Without an adoption the button stays visible. It is disabled while canAdopt is false, and the
  // facts in SpeciesDetail then say that adoption is unavailable.
  return (
    <Button
      variant="primary"
      size="sm"
      isLoading={pending}
      disabled={!canAdopt}
      onClick={() => onAdopt(species.id)}
    >
      {pending ? text({ en: 'Meeting…', zh: '正在相遇…' }) : text({ en: 'Adopt', zh: '领养这只萌伴' })}
    </Button>
  )
}
