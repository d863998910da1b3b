import { globSync } from 'node:fs'
import { resolve } from 'node:path'
import ts from 'typescript'

const root = resolve(import.meta.dirname, '../..')

/** A type of the program's records: its members, each with whether a server may leave it out. */
type Kind = Map<string, boolean>

/** Reads the types of all records that the program receives. */
function readKinds(): Kind[] {
  const program = ts.createProgram(globSync(`${root}/app/**/records.ts`), {
    strict: true,
    noEmit: true,
    skipLibCheck: true,
    target: ts.ScriptTarget.ESNext,
    module: ts.ModuleKind.ESNext,
    moduleResolution: ts.ModuleResolutionKind.Bundler,
    paths: { '@/*': [`${root}/app/*`] },
    types: [],
  })
  const checker = program.getTypeChecker()
  const mayMiss = (type: ts.Type) =>
    checker.isArrayType(type) || (type.isUnion() && type.types.some(({ flags }) => flags & (ts.TypeFlags.Null | ts.TypeFlags.Undefined)))
  return program
    .getRootFileNames()
    .flatMap(name => [...program.getSourceFile(name)!.statements])
    .filter(ts.isInterfaceDeclaration)
    .map(({ name }) => {
      const members = checker.getTypeAtLocation(name).getProperties()
      return new Map(members.map(member => [member.name, mayMiss(checker.getTypeOfSymbol(member))]))
    })
}
let kinds: Kind[] | undefined

/** The types that a record has most in common with; several when they can't be told apart. */
function kindsOf(record: object) {
  const names = Object.keys(record)
  const rated = (kinds ??= readKinds()).map(kind => {
    const common = names.filter(name => kind.has(name)).length
    return { kind, rank: 3 * common - 2 * names.length - (kind.size - common) / 10 }
  })
  const best = Math.max(0.1, ...rated.map(({ rank }) => rank))
  return rated.filter(({ rank }) => rank === best).map(({ kind }) => kind)
}

/** Leaves out of a response whatever the program's types allow to be missing, in all its records; only a list keeps its rows. */
export function withoutOptional(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(withoutOptional)
  if (typeof value !== 'object' || value === null) return value
  const fitting = kindsOf(value)
  const kept = Object.entries(value).filter(([name]) => name === 'results' || !fitting.length || !fitting.every(kind => kind.get(name)))
  return Object.fromEntries(kept.map(([name, member]) => [name, withoutOptional(member)]))
}
