const labels =
  'Auto, Plain Text, ABAP, Agda, Arduino, ASCII Art, Assembly, Bash, BASIC, BNF, C, C#, C++, Clojure, ' +
  'CoffeeScript, Coq, CSS, Dart, Dhall, Diff, Docker, EBNF, Elixir, Elm, Erlang, F#, Flow, Fortran, Gherkin, ' +
  'GLSL, Go, GraphQL, Groovy, Haskell, HCL, HTML, Idris, Java, JavaScript, JSON, Julia, Kotlin, LaTeX, Less, ' +
  'Lisp, LiveScript, LLVM IR, Lua, Makefile, Markdown, Markup, MATLAB, Mathematica, Mermaid, Nix, ' +
  'Notion Formula, Objective-C, OCaml, Pascal, Perl, PHP, PowerShell, Prolog, Protocol Buffers, PureScript, ' +
  'Python, R, Racket, Reason, Ruby, Rust, Sass, Scala, Scheme, SCSS, Shell, Smalltalk, Solidity, SQL, Swift, ' +
  'TOML, TypeScript, VB.Net, Verilog, VHDL, Visual Basic, WebAssembly, XML, YAML'

/** Where the highlighter's name is not simply the label in lower case. */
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

/** The languages that a code block offers, in the picker's order. Two names stand for two labels each. */
export const codeBlockLanguages = labels
  .split(', ')
  .map((label) => ({ label, value: names[label] ?? label.toLowerCase() }))

/** How a language is called on screen. One that is not in the list, from someone's Markdown, keeps its name. */
export function codeBlockLanguageLabel(value = ''): string | undefined {
  const name = value.trim()
  if (!name) return undefined
  return codeBlockLanguages.find((language) => language.value === name)?.label ?? name
}
