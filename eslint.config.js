import { dirname, join, relative, resolve, sep } from 'node:path'
import js from '@eslint/js'
import vue from 'eslint-plugin-vue'
import { defineConfig } from 'eslint/config'
import ts from 'typescript-eslint'

/** Each folder may use those before it; what lies above comes through a module's table or the opener of a dialog. */
const layers = ['device', 'core', 'components', 'groups', 'users', 'contacts', 'items', 'notifications', 'calls', 'requests', 'statistics', 'modules', 'shell', 'login', 'pdfViewer', 'gallery']
/** Each module may borrow from those before it; what it needs of a later one comes in as an input or an offer. */
const modules = ['wrh', 'dctx', 'tel', 'prd', 'prc', 'maintenance', 'rct']

const app = join(import.meta.dirname, 'app')
const placeOf = file => relative(app, file).split(sep)

/** What is wrong with an import from one place of the program to another, if anything. */
function faultOf([layer, module, within], [otherLayer, otherModule, ...rest], isType) {
  if (!layers.includes(layer) || layer === 'modules' && within && !modules.includes(module)) return 'unlisted'
  const file = rest.at(-1) ?? otherModule ?? ''
  if (layer !== otherLayer) {
    return layers.indexOf(otherLayer) > layers.indexOf(layer) && !isType && !file.endsWith('Modal') ? 'downwards' : undefined
  }
  if (layer !== 'modules' || module === otherModule || !modules.includes(module)) return undefined
  if (modules.indexOf(otherModule) > modules.indexOf(module)) return 'borrowed'
  return file.endsWith('.vue') && rest[0] !== 'shared' ? 'lent' : undefined
}

const direction = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      unlisted: 'List this folder in eslint.config.js, after those that it may use.',
      downwards: 'Imports go downwards: move it to a lower folder, or let the module offer it in its table.',
      borrowed: 'Modules borrow only from earlier ones: let it come in as an input, or as an offer.',
      lent: 'A module lends only the views in its shared/ folder.',
    },
  },
  create(context) {
    const from = placeOf(context.filename)
    function check({ source, importKind, exportKind, specifiers = [] }) {
      const name = source?.value
      if (typeof name !== 'string' || !/^(@\/|\.)/.test(name)) return
      const isType = importKind === 'type' || exportKind === 'type' || specifiers.length > 0 && specifiers.every(specifier => specifier.importKind === 'type')
      const target = name.startsWith('@/') ? join(app, name.slice(2)) : resolve(dirname(context.filename), name)
      const messageId = faultOf(from, placeOf(target), isType)
      if (messageId) context.report({ node: source, messageId })
    }
    return { ImportDeclaration: check, ExportNamedDeclaration: check, ExportAllDeclaration: check, ImportExpression: check }
  },
}
const downwards = {
  files: ['app/*/**'],
  ignores: ['**/*.test.ts'],
  plugins: { app: { rules: { direction } } },
  rules: { 'app/direction': 'error' },
}

/** A failure that nobody hears of is a fault: whoever catches one shows it, or calls `reported` or `ignored`. */
const handledErrors = {
  meta: { type: 'problem', schema: [], messages: { unused: 'Show this failure, or hand it to `reported` or `ignored`.' } },
  create(context) {
    const isUsed = (node, parameter) => parameter && context.sourceCode.getDeclaredVariables(node).some(({ references }) => references.length > 0)
    return {
      CatchClause: node => isUsed(node, node.param) || context.report({ node, messageId: 'unused' }),
      'CallExpression[callee.property.name="catch"] > :function.arguments': node => isUsed(node, node.params[0]) || context.report({ node, messageId: 'unused' }),
    }
  },
}

/** The types of the page know all that today's browsers do. */
const tooNew = [
  ['AbortSignal', 'any'],
  ['URL', 'canParse'],
  ['URL', 'parse'],
  [undefined, 'bytes'],
  [undefined, 'checkVisibility'],
  [undefined, 'showPopover'],
  [undefined, 'startViewTransition'],
].map(([object, property]) => ({ object, property, message: 'The oldest browsers in the README lack it.' }))

const silentIcon = 'No screen reader hears of a q-icon. One that says something is a TellingIcon.'
const named = '[name=/^(aria-label|role|title)$/]'

export default defineConfig(
  { ignores: ['dist', 'phone', 'android', 'ios', 'test-results', 'playwright-report', '*.js', 'scripts/*.js'] },
  js.configs.recommended,
  ts.configs.recommendedTypeChecked,
  vue.configs['flat/recommended'],
  {
    languageOptions: {
      parserOptions: { parser: ts.parser, projectService: true, extraFileExtensions: ['.vue'], tsconfigRootDir: import.meta.dirname },
    },
    rules: {
      'no-undef': 'off',
      // These cannot see into a .vue file; vue-tsc can.
      '@typescript-eslint/no-unsafe-argument': 'off',
      '@typescript-eslint/no-unsafe-assignment': 'off',
      '@typescript-eslint/no-unsafe-call': 'off',
      '@typescript-eslint/no-unsafe-member-access': 'off',
      '@typescript-eslint/no-unsafe-return': 'off',
      '@typescript-eslint/switch-exhaustiveness-check': 'error',
      'no-console': ['error', { allow: ['warn', 'error'] }],
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
      'vue/max-attributes-per-line': 'off',
      'vue/multi-word-component-names': 'off',
      // What a frame gets to work on, such as an editor with its draft, it may change.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      'vue/multiline-html-element-content-newline': 'off',
      'vue/no-restricted-syntax': [
        'error',
        { selector: `VElement[name=/^q-?icon$/] > VStartTag > VAttribute > VIdentifier.key${named}`, message: silentIcon },
        { selector: `VElement[name=/^q-?icon$/] > VStartTag > VAttribute > VDirectiveKey > VIdentifier.argument${named}`, message: silentIcon },
        { selector: 'VElement[name=/^q-?icon$/] > VElement', message: silentIcon },
      ],
      'vue/no-v-html': 'error',
      'vue/require-default-prop': 'off',
      'vue/singleline-html-element-content-newline': 'off',
    },
  },
  downwards,
  { files: ['app/**'], ignores: ['**/*.test.ts'], rules: { 'no-restricted-properties': ['error', ...tooNew] } },
  // These names exist twice: of the user, and of the page shown or of the stored session.
  {
    files: ['app/**'],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'ImportDeclaration[source.value=/routeRolesUtils$/] > ImportSpecifier[imported.name=/^is(?!ReservedTo)/]',
          message: 'Import the whole file: routeRolesUtils.isSystemAdmin() is about the page, isSystemAdmin() about the user.',
        },
        {
          selector: 'ImportDeclaration[source.value=/vrkAuthenticationService$/] > ImportSpecifier[imported.name="getUser"][local.name!="getProfile"]',
          message: 'Import it as getProfile: getUser() is the stored session.',
        },
      ],
    },
  },
  // `device/` may not use anything above it.
  {
    files: ['app/**'],
    ignores: ['**/*.test.ts', 'app/device/**'],
    plugins: { errors: { rules: { handled: handledErrors } } },
    rules: { 'errors/handled': 'error' },
  },
  // Prettier breaks the lines of the other files.
  { files: ['**/*.vue'], rules: { 'vue/max-len': ['error', { code: 160, template: 160 }] } },
  // What belongs to a feature styles nothing but itself; only the shared frames and widgets lend their classes.
  { files: ['app/**/*.vue'], ignores: ['app/core/**', 'app/components/**'], rules: { 'vue/enforce-style-attribute': ['error', { allow: ['scoped'] }] } },
  // The one place that draws markup from outside, through the sanitiser.
  { files: ['app/core/markup/SafeMarkup.vue'], rules: { 'vue/no-v-html': 'off' } },
  { files: ['app/core/icons/TellingIcon.vue'], rules: { 'vue/no-restricted-syntax': 'off' } },
  // Command-line programs speak through the console.
  { files: ['scripts/**', 'platform/**'], rules: { 'no-console': 'off' } },
)
