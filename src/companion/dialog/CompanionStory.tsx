import './story.css'
import { type LocalizedSpecies, localizedSpecies } from '../catalogue/localizedSpecies.ts'
import { worldAssetUrl } from '../catalogue/mediaUrls.ts'
import { worldStoryFor } from '../catalogue/worldStory.ts'
import { CompanionMedia } from '../media/CompanionMedia.tsx'

/** The story of the planet where the companions live. */
export function CompanionStory({ locale }: { locale: string }) {
  const { heading, intro, sections } = worldStoryFor(locale)
  const species = localizedSpecies(locale)
  return (
    // Contains only text, so it must be focusable for scrolling by keyboard.
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
    <section className="companion-story" tabIndex={0} aria-label={heading}>
      <section className="companion-story-top">
        <img src={worldAssetUrl('codex-map.jpg')} alt="" />
        <p className="companion-story-planet">Companion Planet</p>
        <h3>{heading}</h3>
        <p>{intro}</p>
        <div className="companion-portraits">
          {species.slice(0, 5).map((one) => (
            <Portrait key={one.id} species={one} />
          ))}
        </div>
      </section>
      {sections.map(({ title, body }, place) => {
        const residents = species.slice(3 * place, 3 * place + 3)
        return (
          <section key={title} className="companion-story-card">
            <header>
              <span className="companion-story-number">{`0${place + 1}`}</span>
              <h4>{title}</h4>
              <span className="companion-portraits">
                {residents.map((one) => (
                  <Portrait key={one.id} species={one} />
                ))}
              </span>
            </header>
            <p>{body}</p>
            <ul>
              {residents.map(({ id, name }) => (
                <li key={id}>{name}</li>
              ))}
            </ul>
          </section>
        )
      })}
    </section>
  )
}

const Portrait = ({ species: { id, name } }: { species: LocalizedSpecies }) => (
  <span className="companion-portrait" title={name}>
    <CompanionMedia speciesId={id} form={1} alt={name} animate={false} />
  </span>
)
