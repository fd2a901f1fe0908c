import { searchProviderInputs } from '../../src/contracts/ai/aiInputs.ts'
import {
  changeSearchSetting,
  deleteSearchProvider,
  readSearchProviders,
  saveSearchProvider,
  selectSearchProvider,
} from '../ai/search/searchProviders.ts'
import { changeThenRead, procedure, router, usesReserve } from '../rpc.ts'

const change = changeThenRead(({ database, userId }) => readSearchProviders(database, userId))

export const searchProviderRouter = router({
  overview: procedure.query(({ ctx }) => readSearchProviders(ctx.database, ctx.userId)),
  upsert: procedure
    .input(searchProviderInputs.upsert)
    .mutation(change(({ database, userId }, input) => saveSearchProvider(database, userId, input))),
  select: procedure
    .input(searchProviderInputs.select)
    .mutation(change(({ database, userId }, { id }) => selectSearchProvider(database, userId, id))),
  delete: procedure
    .use(usesReserve)
    .input(searchProviderInputs.delete)
    .mutation(change(({ database, userId }, { id }) => deleteSearchProvider(database, userId, id))),
  setAutoRotate: procedure
    .input(searchProviderInputs.setAutoRotate)
    .mutation(change(({ database, userId }, setting) => changeSearchSetting(database, userId, setting))),
  setMaxResults: procedure
    .input(searchProviderInputs.setMaxResults)
    .mutation(change(({ database, userId }, setting) => changeSearchSetting(database, userId, setting))),
})
