import type { Handler } from '../http/answers.ts'

/** Instructions for AI assistants that work with the user's notes, or make an App for them. */
const skills = (origin: string, appDocumentation: string) => `# Quenzo notes

Quenzo keeps your user's notes at ${origin}. You work with them through \`curl\`. All notes are Markdown. A hashtag in
the text, such as #garden or #garden/beds, is a tag of the note.

## Get a token
Ask once, and keep the token where your other secrets are. Never show it, and never write it into a file of a project.

\`\`\`sh
curl -s -X POST ${origin}/oauth/device/code -d client_id="Your assistant" -d scope="note:read note:write"
\`\`\`

Ask your user to open \`verification_uri_complete\`, and show them the \`user_code\`: they approve only if the page shows the
same one. Then ask for the token every 5 seconds, with the
\`device_code\` of the first answer. Go on while the answer is \`authorization_pending\`, and also after \`slow_down\`, which
means that you have asked too soon:

\`\`\`sh
curl -s -X POST ${origin}/oauth/token \\
  -d grant_type=urn:ietf:params:oauth:grant-type:device_code -d device_code="$DEVICE_CODE"
\`\`\`

The commands below read the \`access_token\` from the variable \`QUENZO_TOKEN\`. Your user can revoke it at any time in
their settings, under "Access tokens".

## Notes
Write a note. The answer holds its \`id\` and \`version\`:

\`\`\`sh
curl -s ${origin}/trpc/note.create -H "Authorization: Bearer $QUENZO_TOKEN" -H "Content-Type: application/json" \\
  -d '{"json":{"content":"Sow the beans #garden"}}'
\`\`\`

List the newest notes. \`nextCursor\` of an answer, sent as \`cursor\`, leads to the next ones:

\`\`\`sh
curl -s -G ${origin}/trpc/note.list -H "Authorization: Bearer $QUENZO_TOKEN" \\
  --data-urlencode 'input={"json":{"limit":20}}'
\`\`\`

Read a note, change its text, and move it to the trash, with its id in the variable \`NOTE_ID\`. Read it first: what you
send replaces the whole text. Send the \`version\` that you have read as \`baseVersion\`, here in the variable \`VERSION\`. If the
note has changed since, the change is refused: read it again.

\`\`\`sh
curl -s -G ${origin}/trpc/note.get -H "Authorization: Bearer $QUENZO_TOKEN" \\
  --data-urlencode "input={\\"json\\":{\\"id\\":\\"$NOTE_ID\\"}}"
\`\`\`

\`\`\`sh
curl -s ${origin}/trpc/note.update -H "Authorization: Bearer $QUENZO_TOKEN" -H "Content-Type: application/json" \\
  -d "{\\"json\\":{\\"id\\":\\"$NOTE_ID\\",\\"baseVersion\\":$VERSION,\\"content\\":\\"Sow the beans, and water them #garden\\"}}"
\`\`\`

\`\`\`sh
curl -s ${origin}/trpc/note.trash -H "Authorization: Bearer $QUENZO_TOKEN" -H "Content-Type: application/json" \\
  -d "{\\"json\\":{\\"id\\":\\"$NOTE_ID\\"}}"
\`\`\`

## Search
Every word must stand somewhere in the note. The best matches come first:

\`\`\`sh
curl -s -G ${origin}/trpc/search.notes -H "Authorization: Bearer $QUENZO_TOKEN" \\
  --data-urlencode 'input={"json":{"query":"beans"}}'
\`\`\`

## Tags
\`\`\`sh
curl -s -G ${origin}/trpc/tag.tree -H "Authorization: Bearer $QUENZO_TOKEN"
\`\`\`

The notes of a tag, and of those below it:

\`\`\`sh
curl -s -G ${origin}/trpc/note.list -H "Authorization: Bearer $QUENZO_TOKEN" \\
  --data-urlencode 'input={"json":{"tagPath":"garden"}}'
\`\`\`

## History
What a note said before. \`note.restoreVersion\` with \`id\` and \`version\` brings a version back.

\`\`\`sh
curl -s -G ${origin}/trpc/note.history -H "Authorization: Bearer $QUENZO_TOKEN" \\
  --data-urlencode "input={\\"json\\":{\\"id\\":\\"$NOTE_ID\\"}}"
\`\`\`

## Files
Upload a file. Its \`id\` belongs into \`attachmentIds\` of \`note.create\` or \`note.update\`; \`filePath\` is its address
on ${origin}, for the same token. In \`note.update\`, \`attachmentIds\` replaces the list: send the ids of the files that the note
has, too, which \`note.get\` answers under \`attachments\`.

\`\`\`sh
curl -s ${origin}/api/file/upload -H "Authorization: Bearer $QUENZO_TOKEN" -F file=@"$FILE"
\`\`\`

## A backup
All notes with their texts, the archived ones too, without the trash. An answer has up to 250 notes
(\`limit\`, 500 at most), and fewer if their texts exceed 20 MB. Send its \`nextCursor\` as \`cursor\` for the next ones; only an answer without it is the last:

\`\`\`sh
curl -s -G ${origin}/trpc/note.exportPage -H "Authorization: Bearer $QUENZO_TOKEN" \\
  --data-urlencode 'input={"json":{}}'
\`\`\`

## In scripts
An answer has the result under \`result.data.json\`, and a refusal in words under \`error.json.message\`. If
a field was wrong, \`error.json.data.field\` names it.

# Apps
Your user may want an App of their own in Quenzo. Ask them what it should do, and where the source of Quenzo lies on their
machine. The rest of this page is all that you need.

${appDocumentation.replaceAll(/^#/gm, '##')}`

export const skillsRoute =
  (origin: string, readAppDocumentation: () => string): Handler =>
  (_, response) => {
    response
      .writeHead(200, { 'content-type': 'text/markdown; charset=utf-8' })
      .end(skills(origin, readAppDocumentation()))
  }
