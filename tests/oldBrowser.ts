/** What Chrome 109 or Safari 16.4 lack of today's browsers: each object with the names that are taken off it. */
export function forgetNewerFeatures() {
  // The function must stay self-contained, since its source text is also run inside a worker,
  // where nothing from this module exists. Looking names up on the global object gives undefined
  // for what a worker lacks, such as `Document`, instead of failing.
  const scope = globalThis as unknown as Record<string, { prototype?: object } | undefined>
  const statics = {
    AbortSignal: ['any'],
    Array: ['fromAsync'],
    Error: ['isError'],
    Iterator: ['from', 'concat'],
    Map: ['groupBy'],
    Math: ['f16round', 'sumPrecise'],
    Object: ['groupBy'],
    Promise: ['try', 'withResolvers'],
    ReadableStream: ['from'],
    RegExp: ['escape'],
    URL: ['canParse', 'parse'],
    Uint8Array: ['fromBase64', 'fromHex'],
  }
  const ofInstances = {
    Array: ['toReversed', 'toSorted', 'toSpliced', 'with'],
    ArrayBuffer: ['resize', 'transfer', 'transferToFixedLength'],
    Blob: ['bytes'],
    Document: ['startViewTransition'],
    Element: ['checkVisibility', 'getHTML', 'moveBefore', 'setHTML', 'setHTMLUnsafe'],
    HTMLElement: ['hidePopover', 'showPopover', 'togglePopover'],
    Iterator: ['drop', 'every', 'filter', 'find', 'flatMap', 'forEach', 'map', 'reduce', 'some', 'take', 'toArray'],
    Map: ['getOrInsert', 'getOrInsertComputed'],
    ReadableStream: [Symbol.asyncIterator, 'values'],
    Response: ['bytes'],
    Set: ['difference', 'intersection', 'isDisjointFrom', 'isSubsetOf', 'isSupersetOf', 'symmetricDifference', 'union'],
    String: ['isWellFormed', 'toWellFormed'],
    Uint8Array: ['setFromBase64', 'setFromHex', 'toBase64', 'toHex'],
    URLSearchParams: ['size'],
    WeakMap: ['getOrInsert', 'getOrInsertComputed'],
  }
  // `Reflect.deleteProperty` answers false where `delete` would throw in strict mode, and a name
  // that is already missing does no harm.
  const forget = (from: object | undefined, names: PropertyKey[]) => names.forEach(name => from && Reflect.deleteProperty(from, name))
  for (const [name, features] of Object.entries(statics)) forget(scope[name], features)
  for (const [name, features] of Object.entries(ofInstances)) forget(scope[name]?.prototype, features)
  // Typed arrays share these methods on a prototype without a global name, one step above that of
  // `Uint8Array`.
  forget(Object.getPrototypeOf(Uint8Array.prototype) as object, ['toReversed', 'toSorted', 'with'])
  // `Iterator` has to go last: its prototype is found through the global name, and generators keep
  // inheriting from that prototype afterwards.
  forget(globalThis, [
    'CloseWatcher',
    'DisposableStack',
    'Float16Array',
    'Iterator',
    'navigation',
    'requestIdleCallback',
    'scheduler',
    'trustedTypes',
  ])
}
