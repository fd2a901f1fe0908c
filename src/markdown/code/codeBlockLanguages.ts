const labels =
  'Auto, Plain Text, ABAP, Agda, Arduino, ASCII Art, Assembly, Bash, BASIC, BNF, C, C#, C++, Clojure, ' +
  'CoffeeScript, Coq, CSS, Dart, Dhall, Diff, Docker, EBNF, Elixir, Elm, Erlang, F#, Flow, Fortran, Gherkin, ' +
  'GLSL, Go, GraphQL, Groovy, Haskell, HCL, HTML, Idris, Java, JavaScript, JSON, Julia, Kotlin, LaTeX, Less, ' +
  'Lisp, LiveScript, LLVM IR, Lua, Makefile, Markdown, Markup, MATLAB, Mathematica, Mermaid, Nix, ' +
  'Notion Formula, Objective-C, OCaml, Pascal, Perl, PHP, PowerShell, Prolog, Protocol Buffers, PureScript, ' +
  'Python, R, Racket, Reason, Ruby, Rust, Sass, Scala, Scheme, SCSS, Shell, Smalltalk, Solidity, SQL, Swift, ' +
  'TOML, TypeScript, VB.Net, Verilog, VHDL, Visual Basic, WebAssembly, XML, YAML'

/** Grammar names that are not simply the label in lower case. */
const names: Record<string, string> = {
  'Plain Text': 'plaintext',
  'ASCII Art': 'ascii',
  Assembly: 'x86asm',
  'C#': 'csharp',
  'C++': 'cpp',
  Docker: 'dockerfile',
  'F#': 'fsharp',
  'LLVM IR': 'llvm',
  'Notion Formula': 'notion',
  'Objective-C': 'objectivec',
  'Protocol Buffers': 'protobuf',
  Reason: 'reasonml',
  Sass: 'scss',
  'VB.Net': 'vbnet',
  'Visual Basic': 'vbnet',
  WebAssembly: 'wasm',
}

/** The options of the language picker. Two grammars appear under two labels each. */
export const codeBlockLanguages = labels
  .split(', ')
  .map((label) => ({ label, value: names[label] ?? label.toLowerCase() }))

/** The label of a language. One from someone's Markdown that is not in the list keeps its name. */
export function codeBlockLanguageLabel(value = ''): string | undefined {
  const name = value.trim()
  if (!name) return undefined
  return codeBlockLanguages.find((language) => language.value === name)?.label ?? name
}

/** What people also call languages, and what is drawn. */
const otherNames: Record<string, string> = {
  js: 'javascript',
  ts: 'typescript',
  py: 'python',
  sh: 'bash',
  yml: 'yaml',
  md: 'markdown',
  mindmap: 'mindmap',
  echarts: 'echarts',
}

/** The language that somebody names by its label, its name or its usual file extension. */
export function codeLanguageNamed(text: string): string | undefined {
  const name = text.trim().toLowerCase()
  const known = codeBlockLanguages.find(({ label, value }) => [label.toLowerCase(), value].includes(name))
  return known?.value ?? (Object.hasOwn(otherNames, name) ? otherNames[name] : undefined)
}
