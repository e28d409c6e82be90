import { fileURLToPath } from 'node:url'
import layoutIsPrettiers from 'eslint-config-prettier/flat'
import { createNodeResolver, importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import { zones } from './scripts/importRules.js'

const tsconfig = { configFile: fileURLToPath(new URL('tsconfig.json', import.meta.url)) }

export default ts.config(
  { ignores: ['dist/', '**/.cache/'] },
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  layoutIsPrettiers,
  // For every file: the search for circles reads the pages that a script imports.
  { languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    plugins: { 'import-x': importX },
    settings: {
      'import-x/extensions': ['.ts', '.vue'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'], 'vue-eslint-parser': ['.vue'] },
      'import-x/internal-regex': '^@(practice|tests)?/',
      'import-x/resolver-next': [createNodeResolver({ extensions: ['.ts', '.js'], tsconfig })],
    },
    rules: {
      // The types say it already.
      'no-undef': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      // Pages and controls keep the names by which the system knows them.
      'vue/multi-word-component-names': 'off',
      // Parts of a screen are objects with state of their own; a panel binds its boxes to them.
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      // The server's HTML goes through the one component that cleans it.
      'vue/no-v-html': 'error',
      'no-restricted-syntax': [
        'error',
        {
          selector: "PropertyDefinition[key.type='PrivateIdentifier'] > CallExpression[callee.name='belongingTo']",
          message: 'A #private field would hold the ref, not the value.',
        },
      ],
      'import-x/no-cycle': ['error', { ignoreExternal: true }],
      // `import { type A }` alone would still load the file, unseen by the rule above.
      '@typescript-eslint/no-import-type-side-effects': 'error',
    },
  },
  { files: ['src/**'], ignores: ['**/*.test.ts'], rules: { 'import-x/no-restricted-paths': ['error', { zones }] } },
)
