import { bears } from './bears.ts'
import { birds } from './birds.ts'
import { cats } from './cats.ts'
import { dogs } from './dogs.ts'
import { faraway } from './faraway.ts'
import { farm } from './farm.ts'
import { pets } from './pets.ts'
import { primates } from './primates.ts'
import { savanna } from './savanna.ts'
import { sea } from './sea.ts'
import { small } from './small.ts'

/** Every animal's face, by its name. */
export const animals: Record<string, string> = {
  ...pets,
  ...dogs,
  ...cats,
  ...bears,
  ...primates,
  ...faraway,
  ...farm,
  ...savanna,
  ...birds,
  ...sea,
  ...small,
}
