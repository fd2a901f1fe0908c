import { joinFolderPath, parentFolderPath } from '../../src/contracts/files/resource.ts'
import { resourceFolderInputs } from '../../src/contracts/files/resourceInputs.ts'
import {
  changeFolderPath,
  createFolder,
  deleteFolder,
  readFolderTree,
  restoreFolders,
} from '../files/resourceFolders.ts'
import { procedure, router, usesReserve } from '../rpc.ts'

export const resourceFolderRouter = router({
  tree: procedure.query(({ ctx }) => readFolderTree(ctx.database, ctx.userId)),

  create: procedure
    .input(resourceFolderInputs.create)
    .mutation(({ ctx, input }) => createFolder(ctx.database, ctx.userId, input)),

  rename: procedure
    .input(resourceFolderInputs.rename)
    .mutation(({ ctx, input: { id, name } }) =>
      changeFolderPath(ctx.database, ctx.userId, id, ({ path }) =>
        joinFolderPath(parentFolderPath(path), name),
      ),
    ),

  move: procedure
    .input(resourceFolderInputs.move)
    .mutation(({ ctx, input: { id, newParentPath } }) =>
      changeFolderPath(ctx.database, ctx.userId, id, ({ name }) => joinFolderPath(newParentPath, name)),
    ),

  delete: procedure
    .use(usesReserve)
    .input(resourceFolderInputs.delete)
    .mutation(({ ctx, input }) => deleteFolder(ctx.database, ctx.userId, input.id)),

  restore: procedure
    .input(resourceFolderInputs.restore)
    .mutation(({ ctx, input }) => restoreFolders(ctx.database, ctx.userId, input.paths)),
})
