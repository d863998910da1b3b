import { withResolvers } from '@/core/browsers'

// What the PDF library expects of a browser beyond what it brings along itself; its worker has a scope of its own.

function any(signals: Iterable<AbortSignal>) {
  const joined = new AbortController()
  for (const signal of signals) {
    if (signal.aborted) joined.abort(signal.reason)
    signal.addEventListener('abort', () => joined.abort(signal.reason), { signal: joined.signal })
  }
  return joined.signal
}

function transferToFixedLength(this: ArrayBuffer, length = this.byteLength) {
  const copy = new Uint8Array(length)
  copy.set(new Uint8Array(this).subarray(0, length))
  return copy.buffer
}

if (!('withResolvers' in Promise)) Object.assign(Promise, { withResolvers })
if (!('any' in AbortSignal)) Object.assign(AbortSignal, { any })
if (!('transferToFixedLength' in ArrayBuffer.prototype)) Object.assign(ArrayBuffer.prototype, { transferToFixedLength })
