import './clock';
import { afterEach } from 'vitest';
import { putPhonesAway } from './app';

afterEach(putPhonesAway);
