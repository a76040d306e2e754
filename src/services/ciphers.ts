import { installRandomSource } from '@/platform/random';

installRandomSource();

// Loaded after the random source: the library looks for one while it loads.
export const { sm2, sm3, sm4 } = require('sm-crypto-v2') as typeof import('sm-crypto-v2');
