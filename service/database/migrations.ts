import type { DatabaseSync } from 'node:sqlite'

/** What a search reads of each note. */
const readNotesAnew = `
  UPDATE noteIndex SET searchText = (SELECT searchText(title, content) FROM note WHERE id = noteId);
  UPDATE noteIndex SET shownText = (SELECT searchText(title, withoutHiddenText(content)) FROM note WHERE id = noteId)
    WHERE shownText IS NOT NULL;
  `

/** Stores what `noteFunctions.ts` returns for each note. When one of these functions changes, append it as a step. */
const deriveAnew = `
  REPLACE INTO noteIndex (noteId, hasLink, hasTodo, words, searchText, shownText)
    SELECT id, hasLink(content), hasTodo(content), countWords(content), searchText(title, content),
      CASE WHEN instr(content, '<!--') OR content LIKE '---%' THEN searchText(title, withoutHiddenText(content)) END
    FROM note;
  DELETE FROM noteTag;
  INSERT INTO noteTag (ownerId, path, noteId, position)
    SELECT ownerId, value ->> 'path', note.id, value ->> 'position'
    FROM note, json_each(tagRows(content)) WHERE instr(content, '#');
  INSERT OR IGNORE INTO tag (id, ownerId, path, sortOrder)
    SELECT lower(hex(randomblob(16))), ownerId, path, 0 FROM (SELECT DISTINCT ownerId, path FROM noteTag);
  `

/**
 * Each migration runs once per database, in order. Never change or remove one that has landed, and never drop user
 * data.
 */
export const migrations = [
  `
  -- The text comes last: a list that reads the columns behind it would read through every note.
  CREATE TABLE note (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, type TEXT NOT NULL, version INTEGER NOT NULL,
    isTop INTEGER NOT NULL, pinnedAt INTEGER NOT NULL, unpinnedAt INTEGER NOT NULL,
    archived INTEGER NOT NULL, trashed INTEGER NOT NULL,
    shelf TEXT NOT NULL AS (CASE WHEN trashed THEN 'trash' WHEN archived THEN 'archive' ELSE 'notes' END),
    createdAt INTEGER NOT NULL, updatedAt INTEGER NOT NULL, metadataJson TEXT NOT NULL, title TEXT,
    content TEXT NOT NULL
  );
  CREATE INDEX noteByCreation ON note (ownerId, shelf, createdAt DESC, id DESC, type, isTop, pinnedAt, unpinnedAt);
  CREATE INDEX noteByUpdate ON note (ownerId, shelf, updatedAt DESC, id DESC, type, isTop, pinnedAt, unpinnedAt);

  CREATE TABLE noteVersion (
    noteId TEXT NOT NULL REFERENCES note (id) ON DELETE CASCADE, version INTEGER NOT NULL,
    type TEXT NOT NULL, title TEXT, content TEXT NOT NULL, tagPathsJson TEXT NOT NULL,
    referencesJson TEXT NOT NULL, attachmentIdsJson TEXT NOT NULL, createdAt INTEGER NOT NULL,
    PRIMARY KEY (noteId, version)
  );

  CREATE TABLE noteTag (
    ownerId TEXT NOT NULL, path TEXT NOT NULL, noteId TEXT NOT NULL REFERENCES note (id) ON DELETE CASCADE,
    position INTEGER, PRIMARY KEY (ownerId, path, noteId)
  ) WITHOUT ROWID;
  CREATE INDEX noteTagByNote ON noteTag (noteId, position);

  CREATE TABLE noteReference (
    fromNoteId TEXT NOT NULL REFERENCES note (id) ON DELETE CASCADE,
    toNoteId TEXT NOT NULL REFERENCES note (id) ON DELETE CASCADE, position INTEGER NOT NULL,
    PRIMARY KEY (fromNoteId, toNoteId)
  ) WITHOUT ROWID;
  CREATE INDEX noteReferenceByTarget ON noteReference (toNoteId);

  CREATE TABLE tag (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, path TEXT NOT NULL, icon TEXT, sortOrder INTEGER NOT NULL,
    UNIQUE (ownerId, path)
  );

  CREATE TABLE file (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, noteId TEXT REFERENCES note (id) ON DELETE SET NULL,
    position INTEGER NOT NULL, name TEXT NOT NULL, storedAs TEXT NOT NULL UNIQUE, mime TEXT NOT NULL,
    size INTEGER NOT NULL, metadataJson TEXT NOT NULL, createdAt INTEGER NOT NULL
  );
  CREATE INDEX fileByNote ON file (noteId);
  CREATE INDEX fileByOwner ON file (ownerId, createdAt);

  CREATE TABLE config (
    ownerId TEXT NOT NULL, key TEXT NOT NULL, valueJson TEXT NOT NULL, PRIMARY KEY (ownerId, key)
  ) WITHOUT ROWID;

  CREATE TABLE outbox (
    id INTEGER PRIMARY KEY, recipient TEXT NOT NULL, subject TEXT NOT NULL, text TEXT NOT NULL,
    createdAt INTEGER NOT NULL
  );
  `,
  `
  CREATE TABLE contributionLayout (
    ownerId TEXT NOT NULL, target TEXT NOT NULL, surface TEXT NOT NULL, orderJson TEXT NOT NULL,
    collapsedJson TEXT NOT NULL, PRIMARY KEY (ownerId, target, surface)
  ) WITHOUT ROWID;
  `,
  `
  CREATE TABLE noteIndex (
    noteId TEXT PRIMARY KEY REFERENCES note (id) ON DELETE CASCADE, hasLink INTEGER NOT NULL,
    hasTodo INTEGER NOT NULL, words INTEGER NOT NULL, searchText TEXT NOT NULL
  );
  INSERT INTO noteIndex 
    SELECT id, hasLink(content), hasTodo(content), countWords(content), searchText(title, content) FROM note;

  CREATE TABLE noteReview (
    noteId TEXT PRIMARY KEY REFERENCES note (id) ON DELETE CASCADE, reviewedAt INTEGER NOT NULL
  ) WITHOUT ROWID;
  `,
  `
  CREATE TABLE resourceFolder (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, path TEXT NOT NULL, sortOrder INTEGER NOT NULL,
    createdAt INTEGER NOT NULL, UNIQUE (ownerId, path)
  );
  ALTER TABLE file ADD COLUMN folderId TEXT REFERENCES resourceFolder (id) ON DELETE SET NULL;
  ALTER TABLE file ADD COLUMN trashed INTEGER NOT NULL DEFAULT 0;
  ALTER TABLE file ADD COLUMN deletedFolder TEXT;
  CREATE INDEX fileByFolder ON file (folderId);
  CREATE INDEX fileByCreation ON file (ownerId, trashed, createdAt DESC, id DESC);
  `,
  `
  CREATE TABLE agentToken (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, tokenHash TEXT NOT NULL UNIQUE, name TEXT NOT NULL,
    scopesJson TEXT NOT NULL, expiresAt INTEGER, lastUsedAt INTEGER, createdAt INTEGER NOT NULL
  );
  CREATE INDEX agentTokenByOwner ON agentToken (ownerId, createdAt);
  `,
  `
  CREATE TABLE commentThread (
    id TEXT PRIMARY KEY, noteId TEXT NOT NULL REFERENCES note (id) ON DELETE CASCADE, scope TEXT NOT NULL,
    anchorText TEXT, anchorJson TEXT, createdAt INTEGER NOT NULL, resolvedAt INTEGER
  );
  CREATE INDEX commentThreadByNote ON commentThread (noteId, scope, createdAt);
  CREATE TABLE commentMessage (
    id TEXT PRIMARY KEY, threadId TEXT NOT NULL REFERENCES commentThread (id) ON DELETE CASCADE, parentId TEXT,
    authorId TEXT NOT NULL, content TEXT NOT NULL, richJson TEXT, createdAt INTEGER NOT NULL, editedAt INTEGER
  );
  CREATE INDEX commentMessageByThread ON commentMessage (threadId, createdAt);
  `,
  `
  CREATE TABLE noteShare (
    noteId TEXT PRIMARY KEY REFERENCES note (id) ON DELETE CASCADE, token TEXT NOT NULL UNIQUE, expiresAt INTEGER,
    sealedPassword TEXT, theme TEXT NOT NULL, showAuthor INTEGER NOT NULL
  );
  `,
  `
  CREATE TABLE importJob (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, clientRequestId TEXT NOT NULL, source TEXT NOT NULL,
    status TEXT NOT NULL, errorCode TEXT, archiveSize TEXT NOT NULL, expandedBytes INTEGER NOT NULL,
    detectedNoteCount INTEGER NOT NULL, detectedAssetCount INTEGER NOT NULL, importedNoteCount INTEGER NOT NULL,
    skippedNoteCount INTEGER NOT NULL, importedAssetCount INTEGER NOT NULL, folderMode TEXT NOT NULL,
    rootTagPath TEXT, duplicatePolicy TEXT NOT NULL, createdAt INTEGER NOT NULL, changedAt INTEGER NOT NULL,
    UNIQUE (ownerId, clientRequestId)
  );
  CREATE TABLE importPart (
    jobId TEXT NOT NULL REFERENCES importJob (id) ON DELETE CASCADE, partNumber INTEGER NOT NULL,
    etag TEXT NOT NULL, size INTEGER NOT NULL, PRIMARY KEY (jobId, partNumber)
  ) WITHOUT ROWID;
  CREATE TABLE importedNote (
    noteId TEXT PRIMARY KEY REFERENCES note (id) ON DELETE CASCADE, ownerId TEXT NOT NULL, jobId TEXT NOT NULL,
    origin TEXT NOT NULL
  ) WITHOUT ROWID;
  CREATE INDEX importedNoteByOrigin ON importedNote (ownerId, origin);
  CREATE INDEX importedNoteByJob ON importedNote (jobId);
  CREATE TABLE importedFile (
    fileId TEXT PRIMARY KEY REFERENCES file (id) ON DELETE CASCADE, ownerId TEXT NOT NULL, jobId TEXT NOT NULL,
    origin TEXT NOT NULL
  ) WITHOUT ROWID;
  CREATE INDEX importedFileByOrigin ON importedFile (ownerId, origin);
  CREATE INDEX importedFileByJob ON importedFile (jobId);
  `,
  `
  CREATE TABLE workspaceSetting (key TEXT PRIMARY KEY, sealedJson TEXT NOT NULL) WITHOUT ROWID;
  `,
  `
  CREATE TABLE bugReport (
    id INTEGER PRIMARY KEY, ownerId TEXT NOT NULL, message TEXT NOT NULL, url TEXT, userAgent TEXT,
    logsJson TEXT NOT NULL, createdAt INTEGER NOT NULL
  );
  CREATE TABLE featureRequest (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, title TEXT NOT NULL, description TEXT NOT NULL,
    category TEXT NOT NULL, roadmapStatus TEXT, stagedAt INTEGER, hidden INTEGER NOT NULL, createdAt INTEGER NOT NULL
  );
  CREATE TABLE featureVote (
    requestId TEXT NOT NULL REFERENCES featureRequest (id) ON DELETE CASCADE, ownerId TEXT NOT NULL,
    value INTEGER NOT NULL, PRIMARY KEY (requestId, ownerId)
  ) WITHOUT ROWID;
  CREATE TABLE featureImage (
    requestId TEXT NOT NULL REFERENCES featureRequest (id) ON DELETE CASCADE,
    fileId TEXT NOT NULL REFERENCES file (id) ON DELETE CASCADE, position INTEGER NOT NULL,
    PRIMARY KEY (requestId, fileId)
  ) WITHOUT ROWID;
  CREATE INDEX featureImageByFile ON featureImage (fileId);
  CREATE TABLE featureComment (
    id TEXT PRIMARY KEY, requestId TEXT NOT NULL REFERENCES featureRequest (id) ON DELETE CASCADE,
    ownerId TEXT NOT NULL, body TEXT NOT NULL, createdAt INTEGER NOT NULL
  );
  CREATE INDEX featureCommentByRequest ON featureComment (requestId, createdAt);
  `,
  `
  CREATE TABLE blog (
    ownerId TEXT PRIMARY KEY, enabled INTEGER NOT NULL, title TEXT NOT NULL, description TEXT NOT NULL,
    theme TEXT NOT NULL, colorMode TEXT NOT NULL, showAvatar INTEGER NOT NULL, showName INTEGER NOT NULL,
    seoTitle TEXT, seoDescription TEXT, linksJson TEXT NOT NULL, commentsEnabled INTEGER NOT NULL,
    hidePoweredBy INTEGER NOT NULL, customDomain TEXT UNIQUE, isDomainVerified INTEGER NOT NULL,
    updatedAt INTEGER NOT NULL
  );
  CREATE TABLE blogFollow (
    ownerId TEXT NOT NULL, blogOwnerId TEXT NOT NULL REFERENCES blog (ownerId) ON DELETE CASCADE,
    PRIMARY KEY (ownerId, blogOwnerId)
  ) WITHOUT ROWID;
  CREATE INDEX blogFollowByBlog ON blogFollow (blogOwnerId);
  -- Without its link, a note is no post any more.
  CREATE TABLE blogPost (
    noteId TEXT PRIMARY KEY REFERENCES noteShare (noteId) ON DELETE CASCADE, ownerId TEXT NOT NULL,
    publishedAt INTEGER NOT NULL
  ) WITHOUT ROWID;
  CREATE INDEX blogPostByOwner ON blogPost (ownerId, publishedAt);
  CREATE TABLE blogComment (
    id TEXT PRIMARY KEY, noteId TEXT NOT NULL REFERENCES note (id) ON DELETE CASCADE, ownerId TEXT NOT NULL,
    content TEXT NOT NULL, createdAt INTEGER NOT NULL
  );
  CREATE INDEX blogCommentByNote ON blogComment (noteId, createdAt);
  `,
  `
  CREATE TABLE fileShare (
    fileId TEXT PRIMARY KEY REFERENCES file (id) ON DELETE CASCADE, token TEXT NOT NULL UNIQUE, expiresAt INTEGER,
    sealedPassword TEXT
  );
  CREATE TABLE secretShare (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, tokenHash TEXT NOT NULL UNIQUE, sealedPayload TEXT NOT NULL,
    expiresAt INTEGER NOT NULL, viewsLeft INTEGER NOT NULL
  );
  CREATE TABLE siteFollow (
    ownerId TEXT NOT NULL, siteUrl TEXT NOT NULL, createdAt INTEGER NOT NULL, PRIMARY KEY (ownerId, siteUrl)
  ) WITHOUT ROWID;
  `,
  `
  CREATE TABLE aiConnection (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, name TEXT NOT NULL, provider TEXT NOT NULL, baseURL TEXT,
    sealedKey TEXT NOT NULL, enabled INTEGER NOT NULL, createdAt INTEGER NOT NULL
  );
  CREATE INDEX aiConnectionByOwner ON aiConnection (ownerId, createdAt);
  CREATE TABLE aiModel (
    id TEXT PRIMARY KEY, connectionId TEXT NOT NULL REFERENCES aiConnection (id) ON DELETE CASCADE,
    modelKey TEXT NOT NULL, name TEXT NOT NULL, capabilitiesJson TEXT NOT NULL, enabled INTEGER NOT NULL,
    createdAt INTEGER NOT NULL, UNIQUE (connectionId, modelKey)
  );
  CREATE TABLE aiBinding (
    ownerId TEXT NOT NULL, feature TEXT NOT NULL, modelId TEXT, PRIMARY KEY (ownerId, feature)
  ) WITHOUT ROWID;
  CREATE TABLE aiTool (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, name TEXT NOT NULL, description TEXT, icon TEXT NOT NULL,
    prompt TEXT NOT NULL, createdAt INTEGER NOT NULL
  );
  CREATE INDEX aiToolByOwner ON aiTool (ownerId, createdAt);
  CREATE TABLE hiddenAiTool (
    ownerId TEXT NOT NULL, toolId TEXT NOT NULL, PRIMARY KEY (ownerId, toolId)
  ) WITHOUT ROWID;

  CREATE TABLE conversationGroup (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, name TEXT NOT NULL, createdAt INTEGER NOT NULL
  );
  CREATE INDEX conversationGroupByOwner ON conversationGroup (ownerId, createdAt);
  CREATE TABLE conversation (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, title TEXT NOT NULL,
    groupId TEXT REFERENCES conversationGroup (id) ON DELETE SET NULL, isPinned INTEGER NOT NULL,
    sortOrder INTEGER NOT NULL, agentRuntime TEXT, agentDeviceId TEXT, createdAt INTEGER NOT NULL,
    updatedAt INTEGER NOT NULL
  );
  CREATE INDEX conversationByOwner ON conversation (ownerId, isPinned DESC, sortOrder DESC);
  CREATE TABLE conversationMessage (
    conversationId TEXT NOT NULL REFERENCES conversation (id) ON DELETE CASCADE, id TEXT NOT NULL,
    position INTEGER NOT NULL, role TEXT NOT NULL, cloudTurnId TEXT, createdAt INTEGER NOT NULL,
    eventsJson TEXT NOT NULL, partsJson TEXT NOT NULL, referencePrompt TEXT NOT NULL,
    PRIMARY KEY (conversationId, id)
  );
  CREATE INDEX conversationMessageInOrder ON conversationMessage (conversationId, position);
  CREATE TABLE conversationShare (
    conversationId TEXT PRIMARY KEY REFERENCES conversation (id) ON DELETE CASCADE, token TEXT NOT NULL UNIQUE,
    contentJson TEXT NOT NULL, createdAt INTEGER NOT NULL
  );
  -- Pictures of questions are files of their conversation, and no list of files shows them.
  ALTER TABLE file ADD COLUMN conversationId TEXT REFERENCES conversation (id) ON DELETE CASCADE;
  `,
  `
  -- Only a verified domain is taken. SQLite cannot take the old column's UNIQUE away.
  ALTER TABLE blog RENAME COLUMN customDomain TO formerDomain;
  ALTER TABLE blog ADD COLUMN customDomain TEXT;
  UPDATE blog SET customDomain = formerDomain, formerDomain = NULL;
  CREATE UNIQUE INDEX blogByDomain ON blog (customDomain) WHERE isDomainVerified;
  `,
  `
  CREATE TABLE aiUsage (
    ownerId TEXT NOT NULL, period TEXT NOT NULL, provider TEXT NOT NULL, model TEXT NOT NULL, feature TEXT NOT NULL,
    requests INTEGER NOT NULL, tokens INTEGER NOT NULL, PRIMARY KEY (ownerId, period, provider, model, feature)
  ) WITHOUT ROWID;
  `,
  `
  CREATE TABLE searchProvider (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, provider TEXT NOT NULL, name TEXT NOT NULL, sealedKey TEXT NOT NULL,
    createdAt INTEGER NOT NULL
  );
  CREATE INDEX searchProviderByOwner ON searchProvider (ownerId, createdAt);
  CREATE TABLE searchSetting (
    ownerId TEXT PRIMARY KEY, activeId TEXT REFERENCES searchProvider (id) ON DELETE SET NULL,
    autoRotate INTEGER NOT NULL, maxResults INTEGER NOT NULL
  ) WITHOUT ROWID;
  `,
  `
  CREATE TABLE embeddedNote (
    noteId TEXT PRIMARY KEY REFERENCES note (id) ON DELETE CASCADE, version INTEGER NOT NULL, model TEXT NOT NULL,
    pieces INTEGER NOT NULL, beginningHash TEXT NOT NULL
  ) WITHOUT ROWID;
  CREATE INDEX embeddedNoteByBeginning ON embeddedNote (beginningHash);
  CREATE TABLE embeddedPiece (
    id INTEGER PRIMARY KEY, noteId TEXT NOT NULL REFERENCES embeddedNote (noteId) ON DELETE CASCADE,
    textHash TEXT NOT NULL, vector BLOB NOT NULL
  );
  CREATE INDEX embeddedPieceByNote ON embeddedPiece (noteId);
  CREATE TABLE embeddingFailure (
    ownerId TEXT PRIMARY KEY, server TEXT NOT NULL, times INTEGER NOT NULL, retryAt INTEGER NOT NULL,
    isRefusal INTEGER NOT NULL
  ) WITHOUT ROWID;
  `,
  `
  CREATE TABLE appRelease (
    id TEXT PRIMARY KEY, appId TEXT NOT NULL, version TEXT NOT NULL, manifestJson TEXT NOT NULL,
    createdAt INTEGER NOT NULL, UNIQUE (appId, version)
  );
  CREATE TABLE appArchive (
    releaseId TEXT NOT NULL REFERENCES appRelease (id) ON DELETE CASCADE, kind TEXT NOT NULL, name TEXT NOT NULL,
    mediaType TEXT NOT NULL, content BLOB NOT NULL, PRIMARY KEY (releaseId, kind, name)
  );
  CREATE TABLE appArtifact (
    releaseId TEXT NOT NULL REFERENCES appRelease (id) ON DELETE CASCADE, target TEXT NOT NULL, sha256 TEXT NOT NULL,
    resourceIndexJson TEXT NOT NULL, localeIndexJson TEXT NOT NULL, provenanceJson TEXT NOT NULL,
    bundle BLOB NOT NULL, PRIMARY KEY (releaseId, target)
  );
  CREATE TABLE appResource (
    releaseId TEXT NOT NULL, target TEXT NOT NULL, id TEXT NOT NULL, sha256 TEXT NOT NULL, content BLOB NOT NULL,
    PRIMARY KEY (releaseId, target, id),
    FOREIGN KEY (releaseId, target) REFERENCES appArtifact (releaseId, target) ON DELETE CASCADE
  );

  CREATE TABLE appInstallation (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, appId TEXT NOT NULL, releaseId TEXT NOT NULL REFERENCES appRelease (id),
    state TEXT NOT NULL, consentsJson TEXT NOT NULL, createdAt INTEGER NOT NULL, UNIQUE (ownerId, appId)
  );
  CREATE TABLE appSession (
    tokenHash TEXT PRIMARY KEY, installationId TEXT NOT NULL REFERENCES appInstallation (id) ON DELETE CASCADE,
    target TEXT NOT NULL, expiresAt INTEGER NOT NULL
  ) WITHOUT ROWID;
  CREATE INDEX appSessionByInstallation ON appSession (installationId);

  -- What is long comes last: sums of the sizes would read through it.
  CREATE TABLE appEntity (
    id TEXT PRIMARY KEY, installationId TEXT NOT NULL REFERENCES appInstallation (id) ON DELETE CASCADE,
    typeKey TEXT NOT NULL, version INTEGER NOT NULL, trashedAt INTEGER, createdAt INTEGER NOT NULL,
    updatedAt INTEGER NOT NULL, idempotencyKey TEXT, size INTEGER NOT NULL, dataJson TEXT NOT NULL,
    UNIQUE (installationId, idempotencyKey)
  );
  CREATE INDEX appEntityByType ON appEntity (installationId, typeKey, updatedAt);
  CREATE INDEX appEntityBySize ON appEntity (installationId, size);
  CREATE TABLE appState (
    installationId TEXT NOT NULL REFERENCES appInstallation (id) ON DELETE CASCADE, namespace TEXT NOT NULL,
    key TEXT NOT NULL, version INTEGER NOT NULL, expiresAt INTEGER, updatedAt INTEGER NOT NULL, size INTEGER NOT NULL,
    valueJson TEXT NOT NULL, PRIMARY KEY (installationId, namespace, key)
  );
  CREATE TABLE appAsset (
    id TEXT PRIMARY KEY, installationId TEXT NOT NULL REFERENCES appInstallation (id) ON DELETE CASCADE,
    entityId TEXT NOT NULL REFERENCES appEntity (id) ON DELETE CASCADE, name TEXT NOT NULL, mime TEXT NOT NULL,
    createdAt INTEGER NOT NULL, size INTEGER NOT NULL, content BLOB NOT NULL
  );
  CREATE INDEX appAssetBySize ON appAsset (installationId, size);
  CREATE INDEX appAssetByEntity ON appAsset (entityId);
  CREATE TABLE appSecret (
    id TEXT PRIMARY KEY, installationId TEXT NOT NULL REFERENCES appInstallation (id) ON DELETE CASCADE,
    version INTEGER NOT NULL, trashedAt INTEGER, createdAt INTEGER NOT NULL, updatedAt INTEGER NOT NULL,
    sealedPayload TEXT NOT NULL
  );
  CREATE INDEX appSecretByInstallation ON appSecret (installationId);
  -- The links to a secret end with it.
  ALTER TABLE secretShare ADD COLUMN appSecretId TEXT REFERENCES appSecret (id) ON DELETE CASCADE;
  CREATE INDEX secretShareBySecret ON secretShare (appSecretId);
  `,
  `
  CREATE TABLE desktopDevice (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, publicKey TEXT NOT NULL, name TEXT NOT NULL, platform TEXT NOT NULL,
    remoteAccessEnabled INTEGER NOT NULL, revokedAt INTEGER, createdAt INTEGER NOT NULL, UNIQUE (ownerId, publicKey)
  );
  CREATE TABLE agentBinding (
    conversationId TEXT NOT NULL REFERENCES conversation (id) ON DELETE CASCADE,
    deviceId TEXT NOT NULL REFERENCES desktopDevice (id) ON DELETE CASCADE, runtime TEXT NOT NULL,
    bindingId TEXT NOT NULL, PRIMARY KEY (conversationId, deviceId)
  ) WITHOUT ROWID;
  CREATE TABLE agentTurn (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL,
    conversationId TEXT NOT NULL REFERENCES conversation (id) ON DELETE CASCADE, deviceId TEXT NOT NULL,
    clientMessageId TEXT NOT NULL, runtime TEXT NOT NULL, isRemote INTEGER NOT NULL, createdAt INTEGER NOT NULL,
    startedAt INTEGER, endedAt INTEGER, endJson TEXT, UNIQUE (ownerId, clientMessageId)
  );
  CREATE INDEX agentTurnByEnd ON agentTurn (ownerId, endedAt);
  CREATE INDEX agentTurnByConversation ON agentTurn (conversationId);
  CREATE INDEX agentTurnRunning ON agentTurn (createdAt) WHERE endedAt IS NULL;
  CREATE TABLE agentEvent (
    turnId TEXT NOT NULL REFERENCES agentTurn (id) ON DELETE CASCADE, eventId TEXT NOT NULL,
    sequence INTEGER NOT NULL, type TEXT NOT NULL, eventJson TEXT NOT NULL, PRIMARY KEY (turnId, eventId)
  );
  CREATE INDEX agentEventInOrder ON agentEvent (turnId, sequence);
  `,
  `
  -- Without a release the App has been withdrawn.
  CREATE TABLE appListing (
    appId TEXT PRIMARY KEY, releaseId TEXT REFERENCES appRelease (id), listedAt INTEGER NOT NULL
  ) WITHOUT ROWID;
  CREATE TABLE appComment (
    id TEXT PRIMARY KEY, appId TEXT NOT NULL REFERENCES appListing (appId), ownerId TEXT NOT NULL,
    createdAt INTEGER NOT NULL, body TEXT NOT NULL
  );
  CREATE INDEX appCommentByTime ON appComment (appId, createdAt, id);
  ALTER TABLE appInstallation ADD COLUMN pendingReleaseId TEXT REFERENCES appRelease (id);
  ALTER TABLE appInstallation ADD COLUMN revokedFrom TEXT;
  CREATE INDEX appInstallationByApp ON appInstallation (appId);
  CREATE TABLE appExport (
    installationId TEXT PRIMARY KEY, ownerId TEXT NOT NULL, expiresAt INTEGER NOT NULL, sealedContent TEXT NOT NULL
  );
  `,
  `
  CREATE TABLE storagePlace (id INTEGER PRIMARY KEY, address TEXT NOT NULL UNIQUE, sealedKeys TEXT NOT NULL);
  CREATE TABLE storedFile (
    storedAs TEXT PRIMARY KEY, placeId INTEGER NOT NULL REFERENCES storagePlace (id), createdAt INTEGER NOT NULL
  ) WITHOUT ROWID;
  `,
  `
  CREATE TABLE companionAdoption (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL, speciesId TEXT NOT NULL, active INTEGER NOT NULL,
    currentForm INTEGER NOT NULL, experience INTEGER NOT NULL, thresholdsJson TEXT NOT NULL, completedAt INTEGER,
    createdAt INTEGER NOT NULL, UNIQUE (ownerId, speciesId)
  );
  CREATE UNIQUE INDEX companionActive ON companionAdoption (ownerId) WHERE active = 1;
  CREATE TABLE companionPreference (ownerId TEXT PRIMARY KEY, preferencesJson TEXT NOT NULL) WITHOUT ROWID;
  CREATE TABLE companionAward (
    id TEXT PRIMARY KEY, ownerId TEXT NOT NULL,
    adoptionId TEXT NOT NULL REFERENCES companionAdoption (id) ON DELETE CASCADE, activity TEXT NOT NULL,
    occurrence TEXT NOT NULL, points INTEGER NOT NULL, previousForm INTEGER NOT NULL, currentForm INTEGER NOT NULL,
    completed INTEGER NOT NULL, createdAt INTEGER NOT NULL, UNIQUE (ownerId, activity, occurrence)
  );
  CREATE INDEX companionAwardByTime ON companionAward (ownerId, createdAt);
  CREATE INDEX companionAwardByAdoption ON companionAward (adoptionId);
  `,
  `
  CREATE TABLE tourStart (time INTEGER NOT NULL);
  INSERT INTO tourStart VALUES (unixepoch() * 1000);
  CREATE TABLE onboarding (
    ownerId TEXT PRIMARY KEY, step TEXT NOT NULL, isRunning INTEGER NOT NULL, publishedNoteId TEXT, todoNoteId TEXT
  ) WITHOUT ROWID;
  `,
  // Japanese letters count as words since then, and Turkish ones are found in both cases.
  `
  UPDATE noteIndex SET (words, searchText) =
    (SELECT countWords(content), searchText(title, content) FROM note WHERE id = noteId);
  `,
  'ALTER TABLE agentToken ADD COLUMN signInId TEXT',
  // Until then, searches needed exact accents, and tags were cut at joiners and depended on how an "é" was sent.
  `
  UPDATE noteIndex SET (words, searchText) =
    (SELECT countWords(content), searchText(title, content) FROM note WHERE id = noteId);
  DELETE FROM noteTag;
  INSERT INTO noteTag (ownerId, path, noteId, position)
    SELECT ownerId, value ->> 'path', note.id, value ->> 'position'
    FROM note, json_each(tagRows(content)) WHERE instr(content, '#');
  UPDATE OR IGNORE tag SET path = composed(path) WHERE path <> composed(path);
  INSERT OR IGNORE INTO tag (id, ownerId, path, icon, sortOrder)
    SELECT lower(hex(randomblob(16))), used.ownerId, used.path, cut.icon, ifnull(cut.sortOrder, 0)
    FROM (SELECT DISTINCT ownerId, path FROM noteTag) AS used
    LEFT JOIN tag AS cut ON cut.ownerId = used.ownerId
      AND cut.path = substr(used.path, 1, instr(replace(used.path, char(8204), char(8205)), char(8205)) - 1);
  `,
  // Without it, a conversation that is deleted reads the files of all people.
  'CREATE INDEX fileByConversation ON file (conversationId) WHERE conversationId IS NOT NULL',
  `
  CREATE TABLE appExportPart (
    installationId TEXT NOT NULL REFERENCES appExport (installationId) ON DELETE CASCADE, position INTEGER NOT NULL,
    sealedText TEXT NOT NULL, PRIMARY KEY (installationId, position)
  );
  INSERT INTO appExportPart SELECT installationId, 0, sealedContent FROM appExport;
  ALTER TABLE appExport DROP COLUMN sealedContent;
  ALTER TABLE appExport ADD COLUMN appId TEXT NOT NULL DEFAULT 'app';
  `,
  `
  CREATE TABLE replacedQuestion (
    conversationId TEXT NOT NULL REFERENCES conversation (id) ON DELETE CASCADE, id TEXT NOT NULL,
    PRIMARY KEY (conversationId, id)
  ) WITHOUT ROWID;
  `,
  // Until then, searches needed the vowel marks of Hebrew, the strokes of "đ" and "ł", and joiners.
  'UPDATE noteIndex SET searchText = (SELECT searchText(title, content) FROM note WHERE id = noteId)',
  // Without them, a row that is deleted reads the whole table that refers to it, and the hub sorts the posts of all people.
  `
  CREATE INDEX conversationByGroup ON conversation (groupId) WHERE groupId IS NOT NULL;
  CREATE INDEX searchSettingByProvider ON searchSetting (activeId) WHERE activeId IS NOT NULL;
  CREATE INDEX appInstallationByRelease ON appInstallation (releaseId);
  CREATE INDEX appInstallationByPending ON appInstallation (pendingReleaseId) WHERE pendingReleaseId IS NOT NULL;
  CREATE INDEX appListingByRelease ON appListing (releaseId);
  CREATE INDEX agentBindingByDevice ON agentBinding (deviceId);
  CREATE INDEX storedFileByPlace ON storedFile (placeId);
  CREATE INDEX blogPostByTime ON blogPost (publishedAt DESC, noteId);
  `,
  // Until then, each search by a visitor took the comments out of all posts.
  `
  ALTER TABLE noteIndex ADD COLUMN shownText TEXT;
  UPDATE noteIndex SET shownText = (SELECT searchText(title, withoutHiddenText(content)) FROM note WHERE id = noteId)
    WHERE noteId IN (SELECT id FROM note WHERE instr(content, '<!--') OR content LIKE '---%');
  `,
  // Until then, tags only ended at English and Chinese sentence marks. People keep the icons and places of theirs.
  `
  CREATE TEMP TABLE longTag AS
    SELECT id, ownerId, icon, tagWithin(path) AS path FROM tag
    WHERE path <> tagWithin(path) AND NOT instr(substr(path, length(tagWithin(path)) + 1), '/')
      AND (ownerId, path) IN (SELECT ownerId, path FROM noteTag);
  -- Tags that people began to type are still there, and would take the places of those in use.
  DELETE FROM tag WHERE (ownerId, path) IN (SELECT ownerId, path FROM longTag)
    AND (ownerId, path) NOT IN (SELECT ownerId, path FROM noteTag);
  UPDATE OR IGNORE tag SET path = longTag.path FROM longTag WHERE tag.id = longTag.id;
  UPDATE tag SET icon = longTag.icon FROM longTag
    WHERE tag.ownerId = longTag.ownerId AND tag.path = longTag.path AND tag.icon IS NULL AND longTag.icon IS NOT NULL;

  CREATE TEMP TABLE retagged AS SELECT DISTINCT noteId AS id FROM noteTag WHERE path IS NOT tagWithin(path);
  DELETE FROM noteTag WHERE noteId IN (SELECT id FROM retagged);
  INSERT INTO noteTag (ownerId, path, noteId, position)
    SELECT ownerId, value ->> 'path', note.id, value ->> 'position'
    FROM note JOIN retagged USING (id), json_each(tagRows(content));
  INSERT OR IGNORE INTO tag (id, ownerId, path, sortOrder)
    SELECT lower(hex(randomblob(16))), ownerId, path, 0 FROM noteTag WHERE noteId IN (SELECT id FROM retagged);
  DROP TABLE longTag;
  DROP TABLE retagged;
  `,
  // Until then, words from an Arabic keyboard were not found from a Persian one.
  readNotesAnew,
  // Former addresses of blogs.
  `
  CREATE TABLE formerUsername (
    username TEXT PRIMARY KEY, ownerId TEXT NOT NULL, isForwarded INTEGER NOT NULL, leftAt INTEGER NOT NULL
  ) WITHOUT ROWID;
  CREATE INDEX formerUsernameByOwner ON formerUsername (ownerId, leftAt);
  `,
  'CREATE TABLE deletedAccount (ownerId TEXT PRIMARY KEY) WITHOUT ROWID',
  // Until then, half an answer looked like a whole one when its conversation was opened again.
  'ALTER TABLE conversationMessage ADD COLUMN isUnfinished INTEGER NOT NULL DEFAULT 0',
  // The languages of browsers, for notes in old encodings.
  `
  ALTER TABLE importJob ADD COLUMN languages TEXT NOT NULL DEFAULT '';
  `,
  // Until then, a search for "file" found all notes with pictures.
  readNotesAnew,
  // Clients ask for another session in place of one without a sign-in.
  "ALTER TABLE appSession ADD COLUMN signInId TEXT NOT NULL DEFAULT ''",
  // Until then, a search for "width" found all notes with wide pictures, and one for a mail address often nothing.
  readNotesAnew,
  // By which notes that move back are known where they were before.
  'ALTER TABLE importedNote ADD COLUMN exportedId TEXT',
  // Until then, no mail was sent.
  'ALTER TABLE outbox ADD COLUMN isDone INTEGER NOT NULL DEFAULT 0',
  'ALTER TABLE deletedAccount ADD COLUMN deletedAt INTEGER NOT NULL DEFAULT 0',
  // By which a report or a comment is known that is sent again after a lost answer.
  `
  ALTER TABLE bugReport ADD COLUMN sentAs TEXT;
  CREATE UNIQUE INDEX bugReportBySentAs ON bugReport (ownerId, sentAs);
  ALTER TABLE appComment ADD COLUMN firstBody TEXT NOT NULL DEFAULT '';
  `,
  'ALTER TABLE importJob ADD COLUMN timeZone TEXT',
  // Nobody knows which older links people have made themselves: they all stay until somebody withdraws them.
  'ALTER TABLE noteShare ADD COLUMN isPostLink INTEGER NOT NULL DEFAULT 0',
  // Until then, older notes lacked tags such as "#’90s" and those between two prices, and Chinese phrases that cross a link
  // were not found in them, nor what Arabic keyboards write differently.
  deriveAnew,
  'ALTER TABLE conversation ADD COLUMN deletedAt INTEGER',
  // What the removal of an import has moved and changed, for those who take it back.
  `
  CREATE TABLE removedImport (
    jobId TEXT PRIMARY KEY REFERENCES importJob (id) ON DELETE CASCADE, jobJson TEXT NOT NULL, noteIdsJson TEXT NOT NULL,
    fileIdsJson TEXT NOT NULL
  ) WITHOUT ROWID;
  `,
  // By which a file is known that is dropped once more.
  'ALTER TABLE file ADD COLUMN modifiedAt INTEGER',
  // The tool that a question was asked with, for when it is asked again.
  'ALTER TABLE conversationMessage ADD COLUMN toolId TEXT',
  // Until then, visitors found some notes by words in a comment, and not by others that they read.
  readNotesAnew,
  // Each deleted file looks for comments that show it.
  'CREATE INDEX commentMessageByAuthor ON commentMessage (authorId)',
]

/** Throws if the database has more steps than this version knows. */
export function assertKnownVersion(done: number, steps = migrations) {
  if (done > steps.length) {
    throw new Error('This data folder was written by a newer version of Quenzo. Update before you open it.')
  }
}

export const stepsDone = (database: DatabaseSync) =>
  Number(database.prepare('PRAGMA user_version').get()?.user_version ?? 0)

export function migrate(database: DatabaseSync, steps = migrations) {
  assertKnownVersion(stepsDone(database), steps)
  if (stepsDone(database) === steps.length) return
  database.exec('BEGIN IMMEDIATE')
  try {
    // Another service may have migrated the same folder in the meantime.
    const done = stepsDone(database)
    for (const sql of steps.slice(done)) database.exec(sql)
    database.exec(`PRAGMA user_version = ${steps.length}; COMMIT`)
  } catch (error) {
    if (database.isTransaction) database.exec('ROLLBACK')
    throw error
  }
}
