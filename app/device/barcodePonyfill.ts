import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

// Left alone, it would fetch this file from another host.
prepareZXingModule({ overrides: { locateFile: () => wasm } })

export { BarcodeDetector }
